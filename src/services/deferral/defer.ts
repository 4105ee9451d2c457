import type { RootState } from '@/core/store/state';
import { addChangeSets, type ChangeSet, type ServiceTexts } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { applyActionOnEvent } from '@/model/events/actions';
import { setPlan } from '@/model/plans/setPlan';
import type { Documents } from '@/platform/documents/types';
import { isBundle, isDynamic } from '@/queries/eventDisplay/kinds';
import { withChanges } from '@/queries/index/workingState';
import { findPlan } from '@/queries/plans';
import { getDirectPlanIds } from '@/queries/settings';
import { find } from '@/queries/tasks';
import { applyDeferAlgorithm, type Deferral } from './applyDeferral';
import { calculateValueOfDeferComponent, DeferOption, type DeferredItem, getDeferDateEpoch } from './dates';
import { type DeferredWork, getMembers, getWorkOfEvent, hasSession, selectDeferrable } from './work';

type Result = ChangeSet & ServiceTexts;

/**
 * Puts off a plan, a session or what stands behind an event. The days are counted from the item's own date, or
 * from the one that is given where that is later. A refusal changes nothing, also in a bundle.
 */
export function doDefer(
  state: RootState,
  documents: Documents,
  item: DeferredItem,
  { option, epoch: baseEpoch, customDate }: Deferral,
): Result {
  const { event, taskId, sessionId } = item;
  const planId = item.planId || event?.planId || getDirectPlanIds(find(taskId, state))[0];
  if (option === DeferOption.FLEXIBLE && concernsSession(state, item)) {
    return { error: "'Flexible' plan is not applicable to recurring sessions." };
  }
  const { dateForDefer: epoch, message } = getDeferDateEpoch(state, { ...item, planId }, baseEpoch);
  if (message) return { error: message };
  const candidates: readonly DeferredWork[] = event
    ? getWorkOfEvent(state, event)
    : [{ taskId, planId, sessionId }];
  const { work, refusal } = selectDeferrable(state, candidates);
  if (refusal) return { error: refusal };
  const deferral = { option, epoch, customDate };
  if (option !== DeferOption.FLEXIBLE && !calculateValueOfDeferComponent(epoch, option, customDate)) {
    return { error: ServiceMessages.errorDataIntegrity };
  }
  const { error, ...changes } = deferInTurn(state, documents, work, deferral);
  if (error) return { error };
  // Without its members the bundle is an empty block.
  return event && isBundle(event)
    ? addChangeSets(changes, { events: applyActionOnEvent(event, 'DELETE') })
    : changes;
}

function concernsSession(state: RootState, { event, sessionId }: DeferredItem): boolean {
  const members = getMembers(state, event) ?? (event && isDynamic(event) ? [event] : []);
  return hasSession(sessionId) || members.some((member) => hasSession(member.sessionId));
}

function deferInTurn(
  state: RootState,
  documents: Documents,
  work: readonly DeferredWork[],
  deferral: Deferral,
): Result {
  const newlyPlanned = new Set<string>();
  let working = state;
  let collected: ChangeSet = {};
  const take = (changes: ChangeSet) => {
    collected = addChangeSets(collected, changes);
    working = withChanges(working, changes);
  };
  for (const { taskId, planId, sessionId } of work) {
    const task = find(taskId, working);
    if (!task) continue;
    const stored = findPlan(planId, working);
    // A plan that the task takes over belongs to other tasks too. It stays, and the task gets one of its own.
    const plan = hasSession(sessionId) || stored?.taskId === task.id ? stored : undefined;
    if (plan || hasSession(sessionId)) {
      take(applyDeferAlgorithm(working, plan, task, sessionId, deferral));
      continue;
    }
    if (newlyPlanned.has(task.id)) continue;
    newlyPlanned.add(task.id);
    const [inheritedId] = task.inheritedConfigs?.plans ?? [];
    const end = findPlan(inheritedId, working)?.end;
    const { error, tasks, plans } = setPlan(working, documents, task.id, { action: 'HAS_DATED_PLAN', end });
    if (error) return { error };
    take({ tasks, plans });
    const newPlan = Object.values(plans ?? {}).find(({ method }) => method === 'ADD');
    take(
      applyDeferAlgorithm(working, findPlan(newPlan?.original.id, working), find(task.id, working), null, {
        ...deferral,
        isNewPlan: true,
      }),
    );
  }
  return collected;
}
