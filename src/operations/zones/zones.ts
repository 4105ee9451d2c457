import type { Budget } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { createUpdateObject } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { writeChanges } from '@/operations/frame';

/** Answers at once with the zone's id, also when the zone is refused because it has no name. */
export const createBudget =
  (budget: Budget): Operation<string> =>
  (dispatch, getState, { getFirestore }) => {
    const { id, name } = budget;
    const changes: Budget = {
      ...budget,
      userId: getState().firebase.auth.uid,
      createdAt: getFirestore().now(),
    };
    dispatch(
      writeChanges(
        name
          ? { budgets: { [id]: createUpdateObject<Budget>({ id }, changes, 'ADD') } }
          : { error: ServiceMessages.errorBudgetZoneName },
        { successType: 'CREATE_BUDGET_SUCCESS', errorType: 'CREATE_BUDGET_ERROR' },
      ),
    );
    return id;
  };
