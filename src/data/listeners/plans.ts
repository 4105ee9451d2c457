import type { Plan } from '@/core/documents';
import { getPlansMapToNodeId, mapOrderedToNodeId } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListenerPayload } from '@/core/store/actions';
import type { PlansByTask, RootState } from '@/core/store/state';
import { isDeepEqual } from '@/core/utils';
import { getFilteredPlans, isPlanInView } from '@/queries/plans';
import type { Arrival } from './listen';
import { updateList, withoutDocuments } from './lists';

export function deriveFromPlans({
  state,
  added,
  modified,
  removed,
  ordered,
}: Arrival<Plan>): ListenerPayload {
  ShareCodeValues.lastUpdateTimestampInData = Date.now();
  return {
    plansMapToNodeId: groupPlans(ordered, getPlansMapToNodeId(state)),
    filteredPlans: updateFilteredPlans(state, [...added, ...modified], removed),
  };
}

/** A task whose plans are all as they were keeps its record of them. */
function groupPlans(plans: readonly Plan[], former: PlansByTask): PlansByTask {
  const groups = mapOrderedToNodeId(plans) ?? {};
  if (Object.keys(former).length === 0) return groups;
  return Object.fromEntries(
    Object.entries(groups).map(([taskId, group]) => {
      const known = former[taskId];
      return [taskId, known && isDeepEqual(known, group) ? known : group];
    }),
  );
}

const updateFilteredPlans = (state: RootState, arrived: readonly Plan[], removed: readonly Plan[]) =>
  updateList(withoutDocuments(getFilteredPlans(state), removed), arrived, (plan) =>
    isPlanInView(plan, state.filterReducer.lastFilter) ? 'list' : 'remove',
  );
