import type { Plan, Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { isRecurring } from '@/core/getters/plan';
import { getTaskIsSection } from '@/core/getters/task';
import { type InheritanceType, PlanType } from '@/core/vocabulary';
import { readInheritance } from '@/model/tree/settingValues';
import {
  inTrashTask,
  isActiveTask,
  isCompleteTask,
  isDoNotScheduled,
  isOnHoldTask,
  sortWithOrder,
} from '@/queries/taskPredicates';
import { type Account, addTo, compareIds } from './account';

/** A task that is neither completed nor in the trash. */
export interface Node {
  readonly task: Task;
  readonly parent: Node | undefined;
  /** Counts through the outline from the top. */
  readonly place: number;
  /** Its own, else the one that it takes over. */
  readonly plans: readonly Plan[];
  hasActiveDescendant: boolean;
  readonly hasDoneSubtask: boolean;
  /** Something below it will get no time until it is planned or taken off its hold. */
  hasIdleDescendant: boolean;
  /** It or something below it has a plan that is meant to be scheduled, now or after a hold. */
  isPlanned: boolean;
}

/** By task id, in the order of the outline. */
export type Outline = ReadonlyMap<string, Node>;

export const isLeaf = ({ task, hasActiveDescendant }: Node): boolean =>
  Boolean(task.zentConfig?.noInheritance) || !hasActiveDescendant;

/** Never gets time, whatever its plans say. */
export const isLeftOut = (node: Node): boolean =>
  isDoNotScheduled(node.task) || (getTaskIsSection(node.task) && isLeaf(node));

export const getSubtaskMode = ({ task }: Node): InheritanceType =>
  readInheritance(task.zentConfig ?? noEntries, task.inheritedConfigs ?? noEntries).value;

export const isFixedPlan = (plan: Plan | undefined): boolean => plan?.type === PlanType.FIXED;

/** The pattern of a plan that became a fixed one is a leftover. */
export const hasSessions = (plan: Plan): boolean => !isFixedPlan(plan) && isRecurring(plan);

export function buildOutline({ tasks, plans }: Pick<Account, 'tasks' | 'plans'>): Outline {
  const open = tasks.filter((task) => !isCompleteTask(task) && !inTrashTask(task));
  const children = new Map<string | null | undefined, Task[]>();
  for (const task of open) addTo(children, task.parent, task);
  const done = tasks.filter((task) => isCompleteTask(task) && !inTrashTask(task));
  const parentsOfDone = new Set<string | null | undefined>(done.map(({ parent }) => parent));
  const plansOf = createPlanLookup(plans);

  const outline = new Map<string, Node>();
  const enter = (top: Task) => {
    const waiting: (readonly [Task, Node?])[] = [[top]];
    for (let next = waiting.pop(); next; next = waiting.pop()) {
      const [task, parent] = next;
      if (outline.has(task.id)) continue;
      const place = outline.size;
      const node = {
        task,
        parent,
        place,
        plans: plansOf(task),
        hasActiveDescendant: false,
        hasDoneSubtask: parentsOfDone.has(task.id),
        hasIdleDescendant: false,
        isPlanned: false,
      };
      outline.set(task.id, node);
      const below = children.get(task.id)?.sort(compareSiblings).reverse() ?? noItems;
      for (const child of below) waiting.push([child, node]);
    }
  };
  const openIds = new Set<string | null | undefined>(open.map(({ id }) => id));
  for (const top of open.filter(({ parent }) => !openIds.has(parent)).sort(compareSiblings)) enter(top);
  // Two devices can move two tasks under each other.
  for (const lost of open.filter(({ id }) => !outline.has(id)).sort(compareSiblings)) enter(lost);

  for (const node of [...outline.values()].reverse()) {
    node.isPlanned ||= node.plans.length > 0 && !isLeftOut(node);
    if (!node.parent) continue;
    node.parent.hasActiveDescendant ||= node.hasActiveDescendant || isActiveTask(node.task);
    node.parent.isPlanned ||= node.isPlanned;
    const isIdle = isOnHoldTask(node.task) || (isLeaf(node) && node.plans.length === 0 && !isLeftOut(node));
    node.parent.hasIdleDescendant ||= node.hasIdleDescendant || isIdle;
  }
  return outline;
}

const compareSiblings = (a: Task, b: Task) => sortWithOrder(a, b) || compareIds(a, b);

/** Goes by what the plans say: the task's own list may still be waiting for its repair. */
function createPlanLookup(plans: readonly Plan[]): (task: Task) => readonly Plan[] {
  const byId = new Map<string | undefined, Plan>();
  const byTask = new Map<string | undefined, Plan[]>();
  for (const plan of [...plans].sort(compareIds)) {
    byId.set(plan.id, plan);
    addTo(byTask, plan.taskId, plan);
  }
  return ({ id, inheritedConfigs }) => {
    const inherited = byId.get(inheritedConfigs?.plans?.[0]);
    return byTask.get(id) ?? (inherited && !isFixedPlan(inherited) ? [inherited] : noItems);
  };
}
