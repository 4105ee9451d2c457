import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { type MaybeId, query, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import * as rules from '@/priorities/planBudgets';

const write =
  (rule: (state: RootState) => ChangeSet & ServiceTexts): Operation<boolean> =>
  (dispatch, getState) =>
    dispatch(writeChanges(rule(getState()), reportAs('UPDATE_TASK')));

export const addBudgetForPlan = (taskId: MaybeId, planId: MaybeId, values: rules.BudgetValues) =>
  write((state) => rules.addBudgetForPlan(state, taskId, planId, values));

export const updateBudgetForPlan = (taskId: MaybeId, gid: MaybeId, values: rules.BudgetValues) =>
  write((state) => rules.updateBudgetForPlan(state, taskId, gid, values));

export const deleteBudgetForPlan = (taskId: MaybeId, gid: MaybeId) =>
  write((state) => rules.removeBudgetFromPlan(state, taskId, gid));

export const getBudgetProps = (taskId: MaybeId, gid: MaybeId) =>
  query((state) => rules.getBudgetProps(state, taskId, gid));
