import type { Budget, User } from '@/core/documents';
import { getBudgetsData, getUserById } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { isDeepEqual } from '@/core/utils';
import { createUpdateObject } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { applyDeletedBudgetOnRelatedTasks } from '@/model/tasks/relatedTasks';
import { writeChanges } from '@/operations/frame';
import { countOfRelatedTasksForBudget } from '@/queries/relatedTasks';

/** What an editor starts a new zone from. */
export const getEmptyBudget = (id: string, name = 'Untitled') => ({ id, name, isNew: true });

const updating = { successType: 'UPDATE_BUDGET_SUCCESS', errorType: 'UPDATE_BUDGET_ERROR' } as const;

/** The limits of the tasks that belong to no zone. */
type DefaultBudget = NonNullable<NonNullable<User['schedulingPrefs']>['defaultBudget']>;

const updateDefaultBudget =
  ({ maxDaily, maxWeekly }: DefaultBudget): Operation =>
  (dispatch, getState) => {
    const user = getUserById(getState());
    const current = user?.schedulingPrefs?.defaultBudget;
    if (!user || (current?.maxDaily === maxDaily && current?.maxWeekly === maxWeekly)) return;
    const defaultBudget = { ...current, maxDaily: maxDaily ?? null, maxWeekly: maxWeekly ?? null };
    const changes = { schedulingPrefs: { ...user.schedulingPrefs, defaultBudget } };
    dispatch(writeChanges({ users: { [user.id]: createUpdateObject(user, changes, 'UPDATE') } }, updating));
  };

/** Without an id, changes the limits of the tasks that belong to no zone. */
export const updateBudget =
  (id: string | null | undefined, changes: (Partial<Budget> & DefaultBudget) | null | undefined): Operation =>
  (dispatch, getState) => {
    if (!changes || Object.keys(changes).length === 0) return;
    if (!id) {
      dispatch(updateDefaultBudget(changes));
      return;
    }
    if ('name' in changes && !changes.name) {
      dispatch(writeChanges({ error: ServiceMessages.errorZoneName }, updating));
      return;
    }
    const original = { ...getBudgetsData(getState())[id], id };
    if (isDeepEqual({ ...original, ...changes }, original)) return;
    const budgets = { [id]: createUpdateObject<Budget>(original, changes, 'UPDATE') };
    dispatch(writeChanges({ budgets }, updating));
  };

/** Also takes its tasks out of the zone. */
export const deleteBudget =
  (id: string): Operation =>
  (dispatch, getState) => {
    const budgets = { [id]: createUpdateObject<Budget>({ id }, {}, 'DELETE') };
    const tasks = applyDeletedBudgetOnRelatedTasks(getState(), id);
    dispatch(
      writeChanges(
        { tasks, budgets },
        { successType: 'DELETE_BUDGET_SUCCESS', errorType: 'DELETE_BUDGET_ERROR' },
      ),
    );
  };

/** For the default zone there is no count while it has no limits. */
export const countOfRelatedTasks =
  (id: string | null, isDefault: boolean): Operation<number | undefined> =>
  (_dispatch, getState) =>
    countOfRelatedTasksForBudget(id, getState(), isDefault);
