export * from './colors';
export * from './duration';
export * from './kinds';
export * from './otherClients';
export * from './storedForm';
export * from './title';
