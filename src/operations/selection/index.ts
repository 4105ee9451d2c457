export * from './plans';
export * from './queries';
export * from './sharedSettings';
