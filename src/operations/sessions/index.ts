export * from './partialCompletion';
export * from './sessions';
