/*
 * Defines under which keys tasks, plans and events are grouped, and how the documents of a group
 * are ordered. A document without keys belongs to no group of that grouping, and one with several
 * keys belongs to several groups. The comparisons all fall back on the id, so documents with
 * different ids never tie.
 */
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { sortWithLevelSorting, sortWithOrder } from '@/queries/taskPredicates';
import type { Grouping } from './sortedGroups';

type Compare<Document> = (a: Document, b: Document) => number;

const byId: Compare<{ readonly id: string }> = (a, b) => (a.id < b.id ? -1 : a.id > b.id ? 1 : 0);

/** Equal documents stand in the order of their ids, which is how the database delivers them. */
const thenById =
  <Document extends { readonly id: string }>(compare: Compare<Document>): Compare<Document> =>
  (a, b) =>
    compare(a, b) || byId(a, b);

const byOrder = thenById<Task>(sortWithOrder);
export const byLevel = thenById<Task>(sortWithLevelSorting);
const byPriority = thenById<Task>((a, b) => (a.priority ?? 0) - (b.priority ?? 0));

/** A priority number's first digit is its level, the other thirteen are the place within the level. */
const POSITIONS_OF_LEVEL = 1e13;

/**
 * A priority of 20000000000005 has level 2 and position 5, so its key is "2". The lowest and the
 * highest position of a level, 0 and 9999999999999, give no key, and neither does a missing
 * priority.
 */
function priorityLevelOf({ priority = 0 }: Task): readonly string[] {
  const level = Math.floor(priority / POSITIONS_OF_LEVEL);
  const position = priority - level * POSITIONS_OF_LEVEL;
  return position > 0 && position < POSITIONS_OF_LEVEL - 1 ? [String(level)] : noItems;
}

export const taskGroupings = {
  parent: { keysOf: ({ parent }) => (parent ? [parent] : noItems), compare: byOrder },
  ancestor: { keysOf: ({ ancestors }) => ancestors ?? noItems, compare: byLevel },
  plan: { keysOf: ({ zentConfig }) => zentConfig?.plans ?? noItems, compare: byLevel },
  inheritedPlan: { keysOf: ({ inheritedConfigs }) => inheritedConfigs?.plans ?? noItems, compare: byLevel },
  priorityLevel: { keysOf: priorityLevelOf, compare: byPriority },
} satisfies Record<string, Grouping<Task>>;

export const planGroupings = {
  task: { keysOf: ({ taskId }) => (taskId ? [taskId] : noItems), compare: byId },
} satisfies Record<string, Grouping<Plan>>;

/**
 * An event is in at most one of the two groupings. One in the trash without trashedAt is in
 * neither.
 */
export const eventGroupings = {
  task: { keysOf: ({ taskId, inTrash }) => (taskId && !inTrash ? [taskId] : noItems), compare: byId },
  trashedTask: {
    keysOf: ({ taskId, inTrash, trashedAt }) => (taskId && inTrash && trashedAt ? [taskId] : noItems),
    compare: byId,
  },
} satisfies Record<string, Grouping<CalendarEvent>>;
