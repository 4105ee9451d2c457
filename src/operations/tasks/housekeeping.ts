import { recordsOfDocuments } from '@/core/arrival/takeIn';
import { ONE_SECOND } from '@/core/dates';
import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getOnline } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isDeepEqual } from '@/core/utils';
import { describeChanges } from '@/data/persistence/changeSets';
import { persistFireStoreData } from '@/data/persistence/persist';
import {
  canComparePlans,
  getOldTrashedTasks,
  isLongInTrash,
  type PlanRepair,
  repairPlansOfTask,
} from '@/model/tasks/housekeeping';
import { deleteAfterLoading, loadNotesToDelete } from '@/model/tasks/trash';
import type { Condition, Documents, StoredDocument } from '@/platform/documents/types';
import { indexOf } from '@/queries/index/sharedIndex';
import { getAllDirectPlans, getAllPlans } from '@/queries/plans';
import { getDirectPlanIds } from '@/queries/settings';
import { find } from '@/queries/tasks';

/** Tidies the data before it is scheduled. The scheduling doesn't wait for it, and the user hears nothing. */
export const checkDataValidityAndHandleTrashedItems =
  (): Operation<Promise<void>> => async (dispatch, getState) => {
    const service = 'checkDataValidityAndHandleTrashedItems';
    try {
      const plannedTaskIds = new Set(getAllPlans(getState()).flatMap(({ taskId }) => taskId || []));
      await dispatch(deleteVoidAndOldTrashedTasks());
      await dispatch(repairPlans([...plannedTaskIds]));
    } catch (error) {
      Logger.logError(service, null, 'check_data_validity_and_handle_trashed_items_failed', { error });
    }
  };

export const deleteVoidAndOldTrashedTasks =
  (): Operation<Promise<void>> =>
  async (_dispatch, getState, { getFirestore }) => {
    const state = getState();
    if (!getOnline(state)) return;
    const trashed = await keepConfirmed(getOldTrashedTasks(state, Date.now()), getState, getFirestore());
    if (trashed.length === 0) return;
    const notes = await loadNotesToDelete(state, getFirestore(), trashed);
    // Meanwhile the schedule can have arrived, and a task can have been restored, filled in or opened.
    const ids = new Set(trashed.map(({ id }) => id));
    const left = getOldTrashedTasks(getState(), Date.now()).filter(({ id }) => ids.has(id));
    if (left.length === 0) return;
    const changes = deleteAfterLoading(getState(), getFirestore(), left, notes);
    persistFireStoreData(getState, getFirestore(), changes).catch(() => {
      // The write has logged why it failed.
    });
  };

/** Makes the task agree with the plans that are stored for it. */
export const checkTaskPlansAndFixInconsistency = (
  taskId: string | null | undefined,
): Operation<Promise<void>> => repairPlans(taskId ? [taskId] : []);

/** Only what doesn't come right by itself: a new plan and the task that names it arrive one after the other. */
const repairPlans =
  (taskIds: readonly string[]): Operation<Promise<void>> =>
  async (_dispatch, getState, { getFirestore }) => {
    const { uid } = getState().firebase.auth;
    const isReady = () => canComparePlans(getState()) && getState().firebase.auth.uid === uid;
    if (!isReady()) return;
    const suspects = taskIds.filter((id) => repairPlansOfTask(getState(), id));
    if (suspects.length === 0) return;
    await untilNothingArrives();
    for (const id of suspects) {
      if (!isReady()) return;
      if (!repairPlansOfTask(getState(), id)) continue;
      const stored = await readStored(id, uid, getFirestore());
      if (!stored || !isReady()) return;
      const repair = repairPlansOfTask(getState(), id);
      // What the device has not heard of yet may put it right.
      if (!repair || !isHeldHere(getState(), stored)) continue;
      const service = 'checkTaskPlansAndHandleInconsistency';
      Logger.logInfo(service, id, 'detect_inconsistency_between_task_plans', describeMismatch(repair));
      if (repair.error) continue;
      const changes = { tasks: repair.tasks, plans: repair.plans };
      persistFireStoreData(getState, getFirestore(), changes).catch((error: unknown) =>
        Logger.logError(service, id, 'resolved_inconsistency_task_plans_failed', {
          error,
          changes: describeChanges(changes),
        }),
      );
    }
  };

const ofUser = (uid: string | undefined, ...conditions: Condition[]): readonly Condition[] => [
  ['userId', '==', uid ?? ''],
  ...conditions,
];

/** The task with its plans and blocks, as the server has them. No value while it can't be asked. */
async function readStored(taskId: string, uid: string | undefined, documents: Documents) {
  const where = ofUser(uid, ['taskId', '==', taskId]);
  try {
    const [task, plans, events] = await Promise.all([
      documents.readDocument(`${collections.TASKS}/${taskId}`),
      documents.readQuery({ collection: collections.PLANS, where }),
      documents.readQuery({ collection: collections.EVENTS, where }),
    ]);
    if (task.isUnconfirmed || plans.isUnconfirmed || events.isUnconfirmed) return undefined;
    const data = task.data ?? {};
    return { task: { id: taskId, data }, plans: plans.documents, events: events.documents };
  } catch {
    return undefined;
  }
}

type Stored = NonNullable<Awaited<ReturnType<typeof readStored>>>;

const isTaskHeldHere = (state: RootState, task: StoredDocument): boolean =>
  isDeepEqual(recordsOfDocuments(collections.TASKS, [task])[0], find(task.id, state));

/** Old blocks needn't be here, but those that are have to be right. */
function isHeldHere(state: RootState, { task, plans, events }: Stored): boolean {
  const stored = new Map<string, object>(
    [...recordsOfDocuments(collections.PLANS, plans), ...recordsOfDocuments(collections.EVENTS, events)].map(
      (record) => [record.id, record],
    ),
  );
  const held = getAllDirectPlans(task.id, state);
  return (
    isTaskHeldHere(state, task) &&
    held.length === plans.length &&
    [...held, ...indexOf(state).eventsOf(task.id)].every((record) =>
      isDeepEqual(record, stored.get(record.id)),
    )
  );
}

/** Those that lie in the trash on the server too, and that don't only look void because their subtasks aren't here. */
async function keepConfirmed(
  trashed: readonly Task[],
  getState: () => RootState,
  documents: Documents,
): Promise<readonly Task[]> {
  const { uid } = getState().firebase.auth;
  const ask = (...conditions: Condition[]) =>
    documents.readQuery({ collection: collections.TASKS, where: ofUser(uid, ...conditions) });
  if (trashed.length === 0) return trashed;
  const inTrash = await ask(['inTrash', '==', true]);
  if (inTrash.isUnconfirmed) return [];
  const stored = new Map(inTrash.documents.map((document) => [document.id, document]));
  const checked = trashed.map(async (task) => {
    const document = stored.get(task.id);
    if (!document || !isTaskHeldHere(getState(), document)) return [];
    if (isLongInTrash(task, Date.now())) return task;
    const below = await ask(['parent', '==', task.id]);
    return below.isUnconfirmed || below.documents.length > 0 ? [] : task;
  });
  return (await Promise.all(checked)).flat();
}

/** Resolves once the listeners have delivered nothing for a second. */
async function untilNothingArrives(): Promise<void> {
  let wait: number = ONE_SECOND;
  while (wait > 0) {
    await new Promise((resolve) => setTimeout(resolve, wait));
    // Also after the clock was set back.
    const sinceLast = Math.abs(Date.now() - (ShareCodeValues.lastUpdateTimestampInData ?? 0));
    wait = ONE_SECOND - sinceLast;
  }
}

const describeMismatch = ({ task, storedPlans }: PlanRepair) => ({
  listed: getDirectPlanIds(task),
  stored: storedPlans.map(({ id, duration }) => ({ id, remainingTime: duration?.remainingTime })),
  remainingTime: task.duration?.remainingTime,
});
