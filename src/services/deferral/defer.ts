import type { RootState } from '@/core/store/state';
import { addChangeSets, type ChangeSet, type ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { ServiceMessages } from '@/model/changes/messages';
import { trashEvent } from '@/model/events/actions';
import { setPlan } from '@/model/plans/setPlan';
import { settlePlans } from '@/model/plans/settlePlans';
import type { Documents } from '@/platform/documents/types';
import { isBundle, isDynamic } from '@/queries/eventDisplay/kinds';
import { getPresentPlanId } from '@/queries/planReadings';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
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
  const namedId = item.planId || event?.planId || getDirectPlanIds(find(taskId, state))[0];
  const planId = getPresentPlanId(state, taskId ?? event?.taskId, namedId);
  if (option === DeferOption.FLEXIBLE && concernsSession(state, item)) {
    return { error: "'Flexible' plan is not applicable to recurring sessions." };
  }
  const { dateForDefer: epoch, message } = getDeferDateEpoch(state, { ...item, planId }, baseEpoch);
  if (message) return { error: message };
  const candidates: readonly DeferredWork[] = event
    ? getWorkOfEvent(state, event).map((work) => ({
        ...{ taskId: work.taskId, sessionId: work.sessionId },
        planId: getPresentPlanId(state, work.taskId, work.planId),
      }))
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
  return event && isBundle(event) ? addChangeSets(changes, { events: trashEvent(event) }) : changes;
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
  const collector = new Collector(state);
  for (const { taskId, planId, sessionId } of work) {
    const task = find(taskId, collector.state);
    if (!task) continue;
    const stored = findPlan(planId, collector.state);
    const plan = hasSession(sessionId) || stored?.taskId === task.id ? stored : undefined;
    if (plan || hasSession(sessionId)) {
      collector.add(applyDeferAlgorithm(collector.state, plan, task, sessionId, deferral));
      continue;
    }
    // A plan that the task takes over belongs to other tasks too. It stays, and the task gets one of its own.
    if (newlyPlanned.has(task.id)) continue;
    newlyPlanned.add(task.id);
    const [inheritedId] = task.inheritedConfigs?.plans ?? [];
    const end = findPlan(inheritedId, collector.state)?.end;
    const request = { action: 'HAS_DATED_PLAN', end } as const;
    const { error, tasks, plans } = setPlan(collector.state, documents, task.id, request);
    if (error) return { error };
    collector.add({ tasks, plans });
    const [newPlan] = getAllDirectPlans(task.id, collector.state);
    const planned = find(task.id, collector.state);
    collector.add(applyDeferAlgorithm(collector.state, newPlan, planned, null, deferral));
  }
  return settlePlans(state, collector.changes);
}
