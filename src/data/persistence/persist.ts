import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import type { ChangeSet } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { settlePlans } from '@/model/plans/settlePlans';
import type { Documents } from '@/platform/documents/types';
import { describeChanges } from './changeSets';
import { integrityError } from './check';
import { getLoss, type Subjects } from './gone';
import { journalOf } from './journal';
import { letOlderWorkFollow } from './olderWork';
import { findGone, getSecondAttempt, type SecondAttempt } from './retry';
import { type Refusal, send } from './send';

/*
 * The states of a change set:
 *
 *   checked    It breaks no rule, and neither does any of its tasks. Otherwise it ends here with a text, and
 *              nothing is written.
 *   queued     The database has its batches and keeps them on the device until the server answers. The ids of
 *              the documents that it deletes are noted.
 *   visible    The listeners have delivered it. For the user it has happened.
 *   confirmed  The server has accepted every batch. Only now may the user read "New task added.".
 *   refused    The server has refused a batch, and the listeners have taken it back; so are the noted ids. What
 *              other batches wrote stays.
 *   retried    The refused batches without what is gone, once, and after all earlier change sets have ended. From
 *              here it goes through the same states again, except that a second refusal is final. Where what the
 *              command is about is gone, or the parent of a task that it places, it has failed instead.
 *
 * A restart ends this: the database still sends what is queued, but nobody hears of the answer.
 */

export interface StartedWrite {
  /** False where it is known at once that the write fails. */
  readonly hasPassed: boolean;
  /**
   * Resolves once all of it is confirmed, if need be at the second attempt. Rejects with a text when a check
   * refused it or what it is about is gone, and else with the database's error.
   */
  readonly whenEnded: Promise<void>;
}

/** Writes a change set and what follows from it. Everything up to the queue happens within the call. */
export function startWrite(
  getState: () => RootState,
  documents: Documents,
  asked: ChangeSet,
  about?: Subjects,
): StartedWrite {
  const state = getState();
  const changes = settlePlans(state, asked);
  const started = startSingleWrite(getState, documents, changes, about);
  if (!started.hasPassed) return started;
  const { uid } = state.firebase.auth;
  letOlderWorkFollow(state, documents, changes, (below) => {
    if (getState().firebase.auth.uid !== uid) return;
    startSingleWrite(getState, documents, settlePlans(getState(), below)).whenEnded.catch(() => {
      // The write has logged why it failed.
    });
  }).catch((error: unknown) =>
    Logger.logError('persistFireStoreData', null, 'older_work_could_not_follow', { error }),
  );
  return started;
}

function startSingleWrite(
  getState: () => RootState,
  documents: Documents,
  changes: ChangeSet,
  about?: Subjects,
): StartedWrite {
  const { uid } = getState().firebase.auth;
  const journal = journalOf(documents);
  const command = journal.begin();
  const attempt = (set: ChangeSet, subjects: Subjects) =>
    send(set, { state: getState(), documents, journal, command, about: subjects });
  let hasPassed = false;

  async function removeDoesNotExistItemsAndRetry(refusal: Refusal): Promise<void> {
    if (!isPermissionFailure(refusal.reason)) throw refusal.reason;
    log('Missing_Or_Insufficient_Permissions', refusal.changes);
    await journal.whenEarlierOnesEnded(command);
    const context = { getState, documents, journal, command };
    let left: SecondAttempt | undefined;
    while (!left) left = getSecondAttempt(refusal.changes, await findGone(refusal.changes, context), context);
    const { rest, gone, isParentGone } = left;
    // Whoever has signed in meanwhile may not write for the one before.
    if (getState().firebase.auth.uid !== uid) throw refusal.reason;
    const loss = getLoss(changes, about, (path) => gone.has(path));
    if (loss === 'all') throw ServiceMessages.errorItemIsGone;
    if (isParentGone) throw ServiceMessages.errorParentIsGone;
    if (!rest) throw refusal.reason;
    log('retry_for_fix_insufficient_permission', rest);
    const second = await attempt(rest, []).whenAnswered;
    if (second) throw second.reason;
    if (loss === 'part') throw ServiceMessages.errorItemIsGone;
  }

  async function write(): Promise<void> {
    try {
      const { isPartial, whenAnswered } = attempt(changes, about);
      hasPassed = !isPartial;
      const refusal = await whenAnswered;
      if (refusal) await removeDoesNotExistItemsAndRetry(refusal);
      if (isPartial) throw ServiceMessages.errorItemIsGone;
    } catch (failure) {
      log(nameOf(failure), changes);
      throw failure;
    } finally {
      command.end();
    }
  }

  const whenEnded = write();
  return { hasPassed, whenEnded };
}

export const persistFireStoreData = (...write: Parameters<typeof startWrite>): Promise<void> =>
  startWrite(...write).whenEnded;

const log = (name: string, changes: ChangeSet) =>
  Logger.logError('persistFireStoreData', null, name, describeChanges(changes));

/** Also the answer to the update of a document that is gone. */
const isPermissionFailure = (reason: unknown) =>
  String(reason).includes('Missing or insufficient permissions.');

function nameOf(failure: unknown): string {
  if (failure === integrityError) return 'Data_Integrity_Error_Before_Saving';
  return isPermissionFailure(failure) ? 'retry_failed_for_fix_insufficient_permission' : String(failure);
}
