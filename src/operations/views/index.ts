export * from './days';
export * from './expansion';
export * from './otherClients';
export * from './present';
export * from './search';
export * from './selection';
export * from './zoom';
