export * from './otherClients';
export * from './tags';
