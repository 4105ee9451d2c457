export * from './results';
export * from './savedFilters';
