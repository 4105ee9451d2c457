import { databaseError, permissionText } from '@/platform/documents/errors';
import { locate } from '@/platform/documents/paths';
import { prepareQuery } from '@/platform/documents/query';
import type {
  DocumentPath,
  DocumentQuery,
  DocumentSnapshot,
  QuerySnapshot,
} from '@/platform/documents/types';
import type { Source } from './listeners';
import { LiveQuery } from './liveQuery';

/** A user's query must keep to the user's own documents by itself. */
export function querySource(query: DocumentQuery, userId: string | null): Source<QuerySnapshot> {
  const prepared = prepareQuery(query);
  const isOwn = query.where?.some(
    ([field, comparison, value]) => field === 'userId' && comparison === '==' && value === userId,
  );
  if (userId === null || !isOwn) throw denied();
  const live = new LiveQuery(prepared);
  return {
    collection: query.collection,
    first: ({ visible }) => live.first(visible.values()),
    next: (_, changes) => live.next(changes),
  };
}

export function documentSource(path: DocumentPath, userId: string | null): Source<DocumentSnapshot> {
  const { collection, id } = locate(path);
  const [top, owner] = path.split('/');
  if (userId === null || (top === 'users' && owner !== userId)) throw denied();
  const first: Source<DocumentSnapshot>['first'] = ({ visible, foreign }) => {
    if (foreign.has(id) && !visible.has(id)) throw denied();
    return { id, data: visible.get(id)?.data };
  };
  return {
    collection,
    first,
    next: (held, changes) => (changes.some((change) => change.id === id) ? first(held) : undefined),
  };
}

function denied(): Error {
  return databaseError('permission-denied', permissionText);
}
