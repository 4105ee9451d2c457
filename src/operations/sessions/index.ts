export * from './otherClients';
export * from './partialCompletion';
export * from './sessions';
