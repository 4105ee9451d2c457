import type { Plan, SessionId, Task } from '@/core/documents';
import { getSessionKey, isSession } from '@/core/getters/session';
import { getSessionProps, getSessionRemainingTime } from '@/model/recurrence/exceptions';
import { getDefaultDuration, getRemainingOfTask, isOnHoldTask } from '@/queries/taskPredicates';
import { type Account, addTo, compare } from './account';
import type { Grid } from './grid';
import { hasSessions, isFixedPlan, isLeaf, isLeftOut, type Node, type Outline } from './outline';
import { listOpenSessions } from './sessions';
import { getSpan, never, type Span } from './spans';

/** A piece of work: what one task has to do for one plan, or for one session of it. */
export interface Unit {
  readonly key: string;
  readonly node: Node;
  readonly plan: Plan;
  readonly sessionId?: SessionId;
  /** Still to do. Blocks that were completed are deducted already. */
  readonly minutes: number;
  /** As stored, before auto defer and dependencies have their say. */
  readonly range: Span;
  readonly priority: number;
}

/** What the unit's events name as their plan. An inherited one would move with every deferred block. */
export const getOwnPlanId = ({ node, plan }: Pick<Unit, 'node' | 'plan'>): string | null =>
  plan.taskId === node.task.id ? plan.id : null;

export const getUnitKey = (taskId: string, ownPlanId: string | null, sessionId?: SessionId | null): string =>
  `${taskId}/${ownPlanId ?? ''}/${getSessionKey(sessionId)}`;

/** Whether the plan's work is that of the task itself, and is to be done now. */
export const isWorkOf = (node: Node, plan: Plan): boolean =>
  !isOnHoldTask(node.task) &&
  !isLeftOut(node) &&
  (isFixedPlan(plan) || (isLeaf(node) && !isDoneWithSubtasks(node, plan)));

/** A task that was no more than its subtasks. */
const isDoneWithSubtasks = ({ task, hasDoneSubtask }: Node, plan: Plan): boolean =>
  hasDoneSubtask &&
  !task.zentConfig?.noInheritance &&
  !hasSessions(plan) &&
  typeof (task.duration?.remainingTime ?? plan.duration?.remainingTime) !== 'number';

/** In the order in which they may choose their time. */
export function listUnits(outline: Outline, { user, events }: Account, grid: Grid): readonly Unit[] {
  const units: Unit[] = [];
  const pinned = new Map<string | null | undefined, SessionId[]>();
  for (const event of events) {
    if (event.pinned && isSession(event.sessionId) && getSpan(event).end > grid.now)
      addTo(pinned, event.taskId, event.sessionId);
  }
  for (const node of outline.values()) {
    for (const plan of node.plans) {
      if (!isWorkOf(node, plan)) continue;
      const { task } = node;
      const ownPlanId = getOwnPlanId({ node, plan });
      const add = (range: Span, time: number | null | undefined, sessionId?: SessionId) =>
        units.push({
          key: getUnitKey(task.id, ownPlanId, sessionId),
          node,
          plan,
          sessionId,
          minutes: Math.max(Math.ceil(time ?? getDefaultDuration(user) ?? 0), 0) || 0,
          range,
          priority: getPriority(task, sessionId),
        });
      if (hasSessions(plan)) {
        for (const { id, range } of listOpenSessions(task, plan, grid, pinned.get(task.id))) {
          add(range, getSessionRemainingTime(task, id, user).remainingTime, id);
        }
      } else {
        add(getSpan(plan), ownPlanId ? plan.duration?.remainingTime : getRemainingOfTask(task));
      }
    }
  }
  return units.sort(compareUnits);
}

const getPriority = (task: Task, sessionId: SessionId | undefined): number =>
  (sessionId && getSessionProps(task, sessionId).exception?.priority) || task.priority || never;

const compareUnits = (a: Unit, b: Unit): number =>
  compare(a.priority, b.priority) ||
  compare(a.range.end, b.range.end) ||
  compare(a.node.place, b.node.place) ||
  compare(a.sessionId?.start ?? '', b.sessionId?.start ?? '') ||
  compare(a.sessionId?.number ?? 0, b.sessionId?.number ?? 0) ||
  compare(a.plan.id, b.plan.id);
