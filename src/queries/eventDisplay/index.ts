export * from './colors';
export * from './duration';
export * from './gridCalendar';
export * from './kinds';
export * from './storedForm';
export * from './title';
