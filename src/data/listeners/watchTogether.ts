/*
 * Merges the answers of several database queries into one snapshot with its own list of changes.
 * Each answer replaces the former one of its query; once all have answered, the merged documents
 * are compared with the last merged result, and the caller hears of them if there is news. One
 * failure ends all the queries.
 */
import type {
  DatabaseError,
  DocumentChange,
  DocumentQuery,
  Documents,
  QuerySnapshot,
  Stop,
  StoredDocument,
} from '@/platform/documents/types';

type ById = ReadonlyMap<string, StoredDocument>;

/**
 * Follows several queries on one collection as if they were one, from when all of them have answered. What more than
 * one of them finds is in the result once, as the first of them has it.
 */
export function watchTogether(
  documents: Documents,
  queries: readonly DocumentQuery[],
  onSnapshot: (snapshot: QuerySnapshot) => void,
  onError: (error: DatabaseError) => void,
): Stop {
  const [only, ...others] = queries;
  if (only && others.length === 0) return documents.watchQuery(only, onSnapshot, onError);

  const results = new Map<DocumentQuery, QuerySnapshot>();
  let known: ById | undefined;
  let wasUnconfirmed = false;
  let isRunning = true;
  const take = (query: DocumentQuery, snapshot: QuerySnapshot) => {
    // Answers are kept by query object, so the queries have to be distinct objects for the answers
    // to reach their number.
    results.set(query, snapshot);
    if (results.size < queries.length) return;
    const found = new Map<string, StoredDocument>();
    for (const each of queries) {
      for (const document of results.get(each)?.documents ?? []) {
        if (!found.has(document.id)) found.set(document.id, document);
      }
    }
    const changes = listChanges(known ?? new Map(), found);
    const isUnconfirmed = [...results.values()].some((result) => result.isUnconfirmed);
    // The first result is passed on even when it is empty, so that the caller learns that all
    // queries have answered.
    const isNews = !known || changes.length > 0 || isUnconfirmed !== wasUnconfirmed;
    known = found;
    wasUnconfirmed = isUnconfirmed;
    if (isNews) onSnapshot({ documents: [...found.values()], changes, isUnconfirmed });
  };
  const stop = () => {
    isRunning = false;
    for (const end of running) end();
  };
  const fail = (error: DatabaseError) => {
    if (!isRunning) return;
    // Stopping first clears isRunning, so a later failure of another query is not reported again.
    stop();
    onError(error);
  };
  const running = queries.map((query) =>
    documents.watchQuery(query, (snapshot) => take(query, snapshot), fail),
  );
  return stop;
}

function listChanges(before: ById, after: ById): readonly DocumentChange[] {
  const changes: DocumentChange[] = [];
  for (const document of before.values()) {
    if (!after.has(document.id)) changes.push({ type: 'removed', document });
  }
  for (const document of after.values()) {
    const former = before.get(document.id);
    // Compared by identity: a new object with equal fields counts as modified.
    if (former !== document) changes.push({ type: former ? 'modified' : 'added', document });
  }
  return changes;
}
