/*
 * Supplies ids from a counter and times from the clock, and throws on reads, watches and batches,
 * so a rule that does more than create documents fails at once.
 */
import type { Documents, Timestamp } from '@/platform/documents/types';

function refuse(): never {
  throw new Error('These documents only give ids and times.');
}

/**
 * 1500 ms become 1 second and 500000000 nanoseconds.
 */
export const timestampOf = (millis: number): Timestamp => ({
  seconds: Math.floor(millis / 1000),
  nanoseconds: (millis % 1000) * 1e6,
  toDate: () => new Date(millis),
  toMillis: () => millis,
  isEqual: (other) => other.toMillis() === millis,
});

/** What a rule needs to make new documents: the ids are "new1", "new2" and so on. */
export function createTestDocuments(): Documents {
  // Kept per call, so each set of documents starts again at "new1".
  let count = 0;
  return {
    needsNetwork: false,
    newId: () => {
      count += 1;
      return `new${count}`;
    },
    now: () => timestampOf(Date.now()),
    batch: refuse,
    watchDocument: refuse,
    watchQuery: refuse,
    readDocument: refuse,
    readQuery: refuse,
    hasUnsentWrites: refuse,
    close: refuse,
  };
}
