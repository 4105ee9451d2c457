export * from './deferral';
export * from './otherClients';
export * from './plans';
export * from './queries';
