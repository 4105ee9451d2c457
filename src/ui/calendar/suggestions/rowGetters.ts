import type { SessionException } from '@/core/documents';
import { getEventCompleted } from '@/core/getters/event';
import { gettersOf } from '@/core/getters/field';
import { getZentConfigCompleted } from '@/core/getters/task';
import type { ListRow } from '@/core/store/state';
import { SessionStatus } from '@/core/vocabulary';

interface Row extends Omit<ListRow, 'session'> {
  readonly session?: Partial<SessionException> | ListRow['session'];
}

const field = gettersOf<Row>();

export const getTask = field('task');
export const getSuggestedTaskId = field('task.id');
export const getPlanId = field('plan.id');
export const getEvent = field('event');
export const getSessionId = field('session.sessionId');

const getSessionStatus = field('session.status');

/** As it was at the fetch. A row on screen asks the store instead, so that its box can be unticked. */
export const getIsCompleted = (row: Row): boolean =>
  getSessionStatus(row) === SessionStatus.COMPLETED ||
  Boolean(getZentConfigCompleted(getTask(row)) || getEventCompleted(getEvent(row)));
