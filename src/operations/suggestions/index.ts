export * from './counts';
export * from './dismiss';
export * from './planBudgets';
export * from './suggestions';
