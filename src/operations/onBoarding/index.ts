export * from './otherClients';
