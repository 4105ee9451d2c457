export * from './bundles';
export * from './completion';
export * from './events';
export * from './otherClients';
