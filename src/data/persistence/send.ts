import { Logger } from '@/core/logging/logger';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty, removeEmpty } from '@/core/utils';
import { type ChangeSet, FirestoreOperation } from '@/model/changes/changes';
import type { Documents } from '@/platform/documents/types';
import { sendInBatches } from './batches';
import { getCollection, kinds, listChanges, shownNames, toChangeSet } from './changeSets';
import { findFault } from './check';
import type { Command, Journal } from './journal';
import { getFootholds, leaveOutDeleted } from './unconfirmed';
import { planWrites } from './writes';

export interface Refusal {
  /** What was asked for in the refused batches. */
  readonly changes: ChangeSet;
  readonly reason: unknown;
}

interface Sender {
  readonly state: RootState;
  readonly documents: Documents;
  readonly journal: Journal;
  readonly command: Command;
}

/** One attempt: checks a change set, queues it, and tells what the server refused once all is answered. */
export async function send(asked: ChangeSet, sender: Sender): Promise<Refusal | undefined> {
  const { state, documents, journal, command } = sender;
  if (!isObjectEmpty(ShareCodeValues.filterObject)) ShareCodeValues.cacheIsValid = false;
  ShareCodeValues.keepFilteredData = true;

  const given = withoutEmptyFields(asked);
  const fault = findFault(given, state);
  // A text, which tells a refusal of ours from a failure of the database.
  if (fault) throw fault;

  const { changes, writes } = planWrites(given, state, documents);
  const waiting = journal.getWaiting();
  const { kept, sent } = leaveOutDeleted(writes, waiting, state);
  for (const batch of sendInBatches([...getFootholds(kept, waiting), ...kept], documents)) {
    sent.push({ writes: batch.writes, batch });
    command.batches.push(batch);
  }
  reportUsage(changes);
  await Promise.all(sent.map(({ batch }) => batch.whenAnswered));

  const refused = sent.filter(({ batch }) => batch.answer === 'refused');
  const [first] = refused;
  if (!first) return undefined;
  const paths = new Set(
    refused.flatMap(({ writes: refusedWrites }) => refusedWrites.map(({ path }) => path)),
  );
  return {
    changes: toChangeSet(listChanges(changes).filter(({ path }) => paths.has(path))),
    reason: first.batch.reason,
  };
}

/** The database takes no field without a value. Whoever made one should hear of it. */
function withoutEmptyFields(asked: ChangeSet): ChangeSet {
  const keys = new Set<string>();
  const cleaned = listChanges(asked).map((change) => {
    const changes = removeEmpty(change.update.changes, (_record, key) => keys.add(key));
    return { ...change, update: { ...change.update, changes } };
  });
  if (keys.size > 0) {
    const details = { keys: [...keys].slice(0, shownNames) };
    Logger.logError('removeEmpty', null, 'updating_with_undefined_value', details);
  }
  return toChangeSet(cleaned);
}

function reportUsage(changes: ChangeSet): void {
  for (const kind of kinds) {
    const updates = Object.entries(changes[kind] ?? {});
    const deleted = updates.filter(([, { method }]) => method === FirestoreOperation.DELETE);
    const written = updates.filter(([, { method }]) => method !== FirestoreOperation.DELETE);
    const getOnlyId = (list: readonly (readonly [id: string, update: unknown])[]) =>
      list.length === 1 ? list[0]?.[0] : null;
    Logger.sendWriteCount(getCollection(kind), written.length, getOnlyId(written));
    Logger.sendDeleteCount(getCollection(kind), deleted.length, getOnlyId(deleted));
  }
}
