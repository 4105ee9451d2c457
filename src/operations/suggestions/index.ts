export * from './counts';
export * from './otherClients';
export * from './suggestions';
