export * from './environment';
export * from './equality';
export * from './ids';
export * from './objects';
export * from './otherClients';
export * from './removeEmpty';
export * from './texts';
export * from './togglePopup';
