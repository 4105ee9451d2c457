export * from './completion';
export * from './end';
export * from './otherClients';
export * from './plans';
export * from './sharedSettings';
export * from './trashing';
