import { type Collected, recordsOfDocuments } from '@/core/arrival/takeIn';
import { Logger } from '@/core/logging/logger';
import { orderToData } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListenerPayload, ListenerResponseAction } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { rootReducer } from '@/core/store/rootReducer';
import type { RootState, StoredDocuments } from '@/core/store/state';
import type { Condition, DatabaseError, QuerySnapshot } from '@/platform/documents/types';
import { type DocumentChanges, logReadCount, processDocChanges } from './changes';
import { reportFailedListener } from './failures';
import { unsubscribeListener } from './registry';
import { watchTogether } from './watchTogether';

/** A new result, for those who work out more from it. */
export interface Arrival<Document> extends DocumentChanges<Document> {
  readonly ordered: readonly Document[];
  /** The store as it will be with the documents in their place. */
  readonly state: RootState;
  /** The store as it still is. */
  readonly former: RootState;
  /** The first documents of this kind since the sign-in. */
  readonly isFirstLoad: boolean;
}

export interface CollectionListener<Name extends keyof Collected> {
  readonly collection: Name;
  /** What else the store takes over in the same step. */
  readonly derive?: (arrival: Arrival<Collected[Name]>) => ListenerPayload;
  /** For collections that stay small. */
  readonly hearsConfirmation?: boolean;
  /** Runs some time after documents have left the result. */
  readonly settle?: () => Operation;
  /** Runs once the first result is in the store. */
  readonly complete?: () => Operation;
}

/** All of them have to hold. */
export type Conditions = readonly Condition[];

/** Time enough for another listener to deliver what has left this one. */
const SETTLING_TIME = 1000;

/** A missing index takes minutes to build, and a refusal can pass. */
const RETRY_TIME = 30_000;

/**
 * Keeps the user's documents of a collection in the store, in place of what the store key followed before: those for
 * which one of the alternatives holds.
 * Each result is worked out and dispatched in one go, so that nothing can come in between.
 */
export const listen =
  <Name extends keyof Collected>(
    storeAs: keyof StoredDocuments,
    listener: CollectionListener<Name>,
    alternatives: readonly Conditions[] = [[]],
    isFailureTold = false,
  ): Operation =>
  (dispatch, getState, { getFirebase, getFirestore }) => {
    unsubscribeListener(storeAs);
    const { uid } = getState().firebase.auth;
    if (!uid) return;
    const { collection, derive, settle, complete, hearsConfirmation } = listener;
    const queries = alternatives.map((conditions) => ({
      collection,
      hearsConfirmation,
      where: [['userId', '==', uid], ...conditions] satisfies Conditions,
    }));
    Logger.logInfo('listen', null, 'before_call_query', { collection, now: Date.now() });

    const isCurrent = () => ShareCodeValues.unsubscribe[storeAs] === stop;
    // A listener that starts again, for another span of time, ends nobody's search.
    const isRestart = Boolean(getState().firestore.ordered[storeAs]);
    let isFirstResult = true;
    let mustSettle = isRestart;
    const onSnapshot = (snapshot: QuerySnapshot) => {
      if (!isCurrent()) return;
      Logger.consoleLog(`${storeAs} snapshot listener fired`);
      const former = getState();
      const ordered = recordsOfDocuments(collection, snapshot.documents);
      const changes = processDocChanges(collection, snapshot.changes);
      logReadCount(collection, changes);
      const documents = { data: ordered.length > 0 ? orderToData(ordered) : null, ordered };
      const deliver = (derived?: ListenerPayload) =>
        ({
          type: ActionType.LISTENER_RESPONSE,
          payload: { ...derived, ...documents },
          meta: {
            collection,
            storeAs,
            where: queries[0]?.where,
            isUnconfirmed: snapshot.isUnconfirmed,
          },
          merge: { docs: true, collections: true },
        }) satisfies ListenerResponseAction;
      const isFirstLoad = isFirstResult && !isRestart;
      const derived = attempt(collection, () =>
        derive?.({ ...changes, ordered, former, isFirstLoad, state: rootReducer(former, deliver()) }),
      );
      dispatch(deliver(derived));
      // What lies outside a restarted listener's span has left without a word. The device alone may lack more.
      const settlesAll = mustSettle && !snapshot.isUnconfirmed;
      if (settlesAll) mustSettle = false;
      if (settle && (changes.removed.length > 0 || settlesAll)) {
        setTimeout(() => isCurrent() && dispatch(settle()), SETTLING_TIME);
      }
      if (isFirstResult && complete) dispatch(complete());
      isFirstResult = false;
    };
    const onError = (error: DatabaseError) => {
      // Whoever signs out loses all listeners.
      if (!isCurrent() || getFirebase().auth().currentUser?.uid !== uid) return;
      if (!isFailureTold || !isFirstResult) dispatch(reportFailedListener(storeAs, error));
      setTimeout(() => isCurrent() && dispatch(listen(storeAs, listener, alternatives, true)), RETRY_TIME);
    };
    const stop = watchTogether(getFirestore(), queries, onSnapshot, onError);
    ShareCodeValues.unsubscribe[storeAs] = stop;
  };

/** What can't be worked out is reported, and is no reason to keep the documents from arriving. */
export function attempt<Result>(subject: string, work: () => Result): Result | undefined {
  try {
    return work();
  } catch (error) {
    Logger.logError('listen', null, 'listener_result_failed', { subject, error });
    return undefined;
  }
}
