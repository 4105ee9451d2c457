// Lists import `completion` and `end` themselves: the first visit then doesn't wait for the rest.
export * from './completion';
export * from './end';
export * from './otherClients';
export * from './plans';
export * from './sharedSettings';
export * from './trashing';
