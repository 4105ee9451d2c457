import type { Condition, DocumentQuery, Documents } from '@/platform/documents/types';
import { indexes } from '../../firestore.indexes.json';

/**
 * A real project refuses a query whose index it lacks, and neither the embedded database nor the emulator does.
 * Here such a query fails the test run.
 */
export function needingIndexes(documents: Documents): Documents {
  const checked =
    <Args extends [DocumentQuery, ...unknown[]], Answer>(ask: (...args: Args) => Answer) =>
    (...args: Args): Answer => {
      if (!hasIndex(args[0])) {
        void Promise.reject(new Error(`firestore.indexes.json has no index for ${JSON.stringify(args[0])}`));
      }
      return ask(...args);
    };
  return {
    ...documents,
    watchQuery: checked(documents.watchQuery),
    readQuery: checked(documents.readQuery),
  };
}

const isEquality = ([, comparison]: Condition) => comparison === '==' || comparison === 'in';

/** Equalities alone, and one field alone, do without. */
function hasIndex({ collection, where = [], orderBy }: DocumentQuery): boolean {
  const range = where.find((condition) => !isEquality(condition))?.[0];
  const last = orderBy ?? (range && { field: range });
  const equal = where.filter(isEquality).map(([field]) => field);
  if (!last || equal.length === 0) return true;
  const wanted = [...equal.sort(), `${last.field} ${last.descending ? 'DESCENDING' : 'ASCENDING'}`];
  const group = collection.slice(collection.lastIndexOf('/') + 1);
  return indexes.some(({ collectionGroup, fields }) => {
    const sorted = fields.at(-1);
    const others = fields.slice(0, -1).map(({ fieldPath }) => fieldPath);
    const found = [...others.sort(), `${sorted?.fieldPath} ${sorted?.order}`];
    return collectionGroup === group && String(found) === String(wanted);
  });
}
