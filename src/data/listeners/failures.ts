import { Logger } from '@/core/logging/logger';
import { getLoadedCollections } from '@/core/selectors';
import type { ListenerResponseAction } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import type { StoredDocuments } from '@/core/store/state';
import { MessageType } from '@/core/vocabulary';
import type { DatabaseError } from '@/platform/documents/types';

/** As the user knows them. */
const names: Readonly<Record<keyof StoredDocuments, string>> = {
  tasks: 'tasks',
  completedTasks: 'completed tasks',
  plans: 'plans',
  events: 'calendar',
  timemaps: 'time maps',
  tags: 'tags',
  budgets: 'zones',
  filters: 'filters',
  taskDetails: 'note',
  headerDetails: 'note',
};

/** Listeners that fail together are told together. */
const gathering = 500;
const failed = new Set<string>();

/** For a query that the database refuses: the user reads what is missing, and the screens go on without it. */
export const reportFailedListener =
  (storeAs: keyof StoredDocuments, error: DatabaseError): Operation =>
  (dispatch, getState) => {
    Logger.logError('listen', null, 'listener_failed', { storeAs, error });
    if (getLoadedCollections(getState())[storeAs] === false) {
      dispatch({
        type: ActionType.LISTENER_RESPONSE,
        payload: {},
        meta: { collection: storeAs, storeAs },
        merge: { docs: true, collections: true },
      } satisfies ListenerResponseAction);
    }
    failed.add(names[storeAs]);
    if (failed.size > 1) return;
    setTimeout(() => {
      const message = `Zentimo could not load your ${[...failed].join(', ')}. It keeps trying; what you see is incomplete until then.`;
      failed.clear();
      dispatch(setError({ error: { message }, type: MessageType.FATAL_ERROR }));
    }, gathering);
  };
