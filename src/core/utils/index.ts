export * from './environment';
export * from './equality';
export * from './functions';
export * from './ids';
export * from './objects';
export * from './removeEmpty';
export * from './texts';
export * from './togglePopup';
