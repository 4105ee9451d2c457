import { Logger } from '@/core/logging/logger';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { hasEmpty, removeEmpty } from '@/core/utils';
import { type ChangeSet, FirestoreOperation } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import type { Documents } from '@/platform/documents/types';
import { sendInBatches } from './batches';
import { getCollection, kinds, listChanges, shownNames, toChangeSet } from './changeSets';
import { findFault } from './check';
import { getFootholdsOnParents, getLoss, getNewParents, isAnyDeletedHere, type Subjects } from './gone';
import type { Command, Journal } from './journal';
import { keepLastCompleted } from './lastCompleted';
import { getFootholds, leaveOutDeleted, type Sent } from './unconfirmed';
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
  readonly about: Subjects;
}

export interface Attempt {
  /** Some of what the command is about was left out, as this client has deleted it. */
  readonly isPartial: boolean;
  readonly whenAnswered: Promise<Refusal | undefined>;
}

/**
 * One attempt: checks a change set and queues it, or throws. Tells what the server refused once all is answered.
 */
export function send(asked: ChangeSet, sender: Sender): Attempt {
  const { state, documents, journal, command, about } = sender;
  ShareCodeValues.keepFilteredData = true;

  const given = withoutEmptyFields(asked);
  const fault = findFault(given, state);
  // A text, which tells a refusal of ours from a failure of the database.
  if (fault) throw fault;

  const { changes, writes } = planWrites(given, state, documents);
  const waiting = journal.getWaiting();
  const { kept, sent } = leaveOutDeleted(writes, waiting, state);
  const keptPaths = kept.length < writes.length ? new Set(kept.map(({ path }) => path)) : undefined;
  const loss = keptPaths ? getLoss(given, about, (path) => !keptPaths.has(path)) : 'none';
  if (loss === 'all') throw ServiceMessages.errorItemIsGone;
  const parents = getNewParents(given, state);
  if (isAnyDeletedHere(parents.values(), waiting, state)) throw ServiceMessages.errorParentIsGone;

  keepLastCompleted(given.tasks ?? {}, state);
  const footholds = [
    ...getFootholds(kept, waiting),
    ...getFootholdsOnParents(parents, documents.now().toMillis()),
  ];
  for (const batch of sendInBatches([...footholds, ...kept], documents)) {
    sent.push({ writes: batch.writes.filter(({ isFoothold }) => !isFoothold), batch });
    command.batches.push(batch);
  }
  reportUsage(changes);
  return { isPartial: loss === 'part', whenAnswered: getRefusal(changes, sent) };
}

async function getRefusal(changes: ChangeSet, sent: readonly Sent[]): Promise<Refusal | undefined> {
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
  const all = listChanges(asked);
  if (!all.some(({ update }) => hasEmpty(update.changes))) return asked;
  const keys = new Set<string>();
  const cleaned = all.map((change) => {
    const changes = removeEmpty(change.update.changes, (_record, key) => keys.add(key));
    return { ...change, update: { ...change.update, changes } };
  });
  const details = { keys: [...keys].slice(0, shownNames) };
  Logger.logError('removeEmpty', null, 'updating_with_undefined_value', details);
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
