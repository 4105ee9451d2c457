export * from './otherClients';
export * from './zones';
