import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import type { ChangeSet } from '@/model/changes/changes';
import type { Documents } from '@/platform/documents/types';
import { describeChanges } from './changeSets';
import { integrityError } from './check';
import { journalOf } from './journal';
import { getSecondAttempt } from './retry';
import { send } from './send';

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
 *              here it goes through the same states again, except that a second refusal is final.
 *
 * A restart ends this: the database still sends what is queued, but nobody hears of the answer.
 */

/**
 * Writes a change set. Resolves once all of it is confirmed, if need be at the second attempt; rejects with a
 * text when a check refused it, and else with the database's error. Everything up to the queue happens within
 * the call.
 */
export async function persistFireStoreData(
  getState: () => RootState,
  documents: Documents,
  changes: ChangeSet,
): Promise<void> {
  const { uid } = getState().firebase.auth;
  const journal = journalOf(documents);
  const command = journal.begin();
  const attempt = (set: ChangeSet) => send(set, { state: getState(), documents, journal, command });
  try {
    const refusal = await attempt(changes);
    if (!refusal) return;
    if (!isPermissionFailure(refusal.reason)) throw refusal.reason;
    log('Missing_Or_Insufficient_Permissions', refusal.changes);
    await journal.whenEarlierOnesEnded(command);
    const rest = await getSecondAttempt(refusal.changes, { getState, documents, journal, command });
    // Whoever has signed in meanwhile may not write for the one before.
    if (!rest || getState().firebase.auth.uid !== uid) throw refusal.reason;
    log('retry_for_fix_insufficient_permission', rest);
    const second = await attempt(rest);
    if (second) throw second.reason;
  } catch (failure) {
    log(nameOf(failure), changes);
    throw failure;
  } finally {
    command.end();
  }
}

const log = (name: string, changes: ChangeSet) =>
  Logger.logError('persistFireStoreData', null, name, describeChanges(changes));

/** Also the answer to the update of a document that is gone. */
const isPermissionFailure = (reason: unknown) =>
  String(reason).includes('Missing or insufficient permissions.');

function nameOf(failure: unknown): string {
  if (failure === integrityError) return 'Data_Integrity_Error_Before_Saving';
  return isPermissionFailure(failure) ? 'retry_failed_for_fix_insufficient_permission' : String(failure);
}
