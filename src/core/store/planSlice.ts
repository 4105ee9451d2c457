/*
 * Holds the plans of the present view; an action that carries only one of the fields leaves the
 * other alone.
 */
import { reducerOf, settersOf } from './cases';
import type { PlanState } from './state';

const initialState: PlanState = { plansMapToNodeId: {}, filteredPlans: [] };

const { takePresent } = settersOf<PlanState>();

export const planReducer = reducerOf<PlanState>(initialState, {
  LISTENER_RESPONSE: takePresent('plansMapToNodeId', 'filteredPlans'),
  SET_FILTER: takePresent('filteredPlans'),
});
