import type { Budget, Tag } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import * as rules from '@/model/tasks/updateTask';
import { reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import type { Documents } from '@/platform/documents/types';
import { find } from '@/queries/tasks';

const addWithAssign =
  <Fields>(
    rule: (
      state: RootState,
      documents: Documents,
      taskId: string,
      fields: Fields,
    ) => ChangeSet & ServiceTexts,
  ) =>
  (taskId: string, fields: Fields): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    if (!find(taskId, getState())) return false;
    const result = rule(getState(), getFirestore(), taskId, fields);
    return dispatch(writeChanges(result, reportAs('UPDATE_TASK', [taskId])));
  };

export const addTagWithAssign = addWithAssign<Partial<Tag>>(rules.addTagWithAssign);
export const addBudgetWithAssign = addWithAssign<Partial<Budget>>(rules.addBudgetWithAssign);
