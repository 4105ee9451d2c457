import type { Task, User } from '@/core/documents';
import { getProductTourNode, getRootNodeId, getUser } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { createUpdateObject } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { loadPlansToRestore, takeBackCompletion } from '@/model/tasks/completion';
import { removeFromTrash } from '@/model/tasks/trash';
import { updateUser } from '@/operations/account';
import { afterLoading, type Passed, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { createNewTaskDocuments, getInsertionChanges } from '@/operations/tasks/insertion';
import { isDirectCompleted } from '@/queries/settings';
import { find } from '@/queries/tasks';

export const setOnBoardingInProgress = (onBoardingInProgress: boolean) => ({
  type: ActionType.ON_BOARDING_IN_PROGRESS,
  payload: { onBoardingInProgress },
});

const recordProgress =
  (progress: User['onBoardingInfo']): Operation =>
  (dispatch, getState) =>
    dispatch(updateUser({ onBoardingInfo: { ...getUser(getState())?.onBoardingInfo, ...progress } }));

export const dismissOnBoarding = () => recordProgress({ dismiss: true });
export const onSkipOnBoarding = (skip: boolean) => recordProgress({ skip });

/** The tour's list and the task above it, that one first. None unless both are loaded. */
function findTourTasks(state: RootState): readonly Task[] {
  const list = find(getProductTourNode(state), state);
  const parent = find(list?.parent, state);
  return list && parent ? [parent, list] : [];
}

/** Makes the tasks that the tour works with, or brings back those of an earlier tour. */
export const createOnBoardingNodes = (): Operation<Passed> => (dispatch, getState) =>
  findTourTasks(getState()).length > 0 ? dispatch(reopenTourTasks()) : dispatch(addTourTasks());

const reopenTourTasks = () =>
  afterLoading(
    'INSERT_TASK_ERROR',
    (state, documents) => loadPlansToRestore(state, documents, findTourTasks(state)),
    (plans) =>
      (dispatch, getState, { getFirestore }) => {
        const collector = new Collector(getState());
        const trashed = findTourTasks(getState()).filter(({ inTrash }) => inTrash);
        collector.add(removeFromTrash(collector.state, getFirestore(), trashed));
        const completed = findTourTasks(collector.state).filter(isDirectCompleted);
        const reopened = takeBackCompletion(collector.state, getFirestore(), completed, plans);
        collector.add(reopened);
        const changes = { ...collector.changes, error: reopened.error };
        return dispatch(writeChanges(changes, reportAs('INSERT_TASK')));
      },
  );

const addTourTasks =
  (): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const documents = getFirestore();
    const user = getUser(getState());
    const collector = new Collector(getState());
    const addBelow = (parentId: string | undefined, name: string): string | undefined => {
      const { state } = collector;
      const parent = find(parentId, state);
      const tasks = parent ? createNewTaskDocuments(state, documents, [{ name }], parent) : [];
      collector.add(getInsertionChanges(state, documents, { tasks, parent, isNew: true }));
      return tasks[0]?.id;
    };
    const productTourNode = addBelow(addBelow(getRootNodeId(getState()), 'Product Tour'), 'To do');
    if (!user || !productTourNode) return false;
    collector.add({ users: { [user.id]: createUpdateObject<User>(user, { productTourNode }, 'UPDATE') } });
    return dispatch(writeChanges(collector.changes, reportAs('INSERT_TASK')));
  };
