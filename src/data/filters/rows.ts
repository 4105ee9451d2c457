import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { hasDirectPlan, hasDirectPriority } from '@/queries/taskPredicates';
import { hasCascadePlan, isParent, isScheduledAbleNode, type SessionItem } from './itemRules';
import type { Reason } from './selection';
import {
  getUserTimeZone,
  prepareSortObjectForSession,
  prepareSortOfTask,
  type SortOptions,
} from './sortKeys';

/** A task as a filter lists it. */
export interface TaskRow extends Task {
  readonly sortOptions: SortOptions;
  readonly directPriority: boolean;
  readonly directPlan: boolean;
  readonly isParent: boolean;
  readonly isScheduledAble: boolean;
  /** Only the priority board asks. */
  readonly hasCascadingPlan?: boolean;
}

export interface FilteredSessionRow extends SessionItem {
  readonly sortOptions: SortOptions;
  readonly isParent: boolean;
}

/** Where a row stands beside others of its kind. */
interface Circumstances {
  readonly state: RootState;
  /** Minutes. */
  readonly defaultDuration?: number;
  /** The priority board asks for more. */
  readonly forBoard: boolean;
}

/**
 * As long as an item and the values that its row is made with stay the same, the row is the same object from one run
 * to the next, so that nothing redraws for it.
 */
function rememberRows<Item extends object, Row>() {
  const known = new WeakMap<Item, { readonly values: readonly unknown[]; readonly row: Row }>();
  return (item: Item, values: readonly unknown[], makeRow: () => Row): Row => {
    const former = known.get(item);
    if (former && values.every((value, place) => value === former.values[place])) return former.row;
    const row = makeRow();
    known.set(item, { values, row });
    return row;
  };
}

/** A browser takes more than ten times as long to spread an item into an object literal with further fields. */
const extend = <Item extends object, Fields extends object>(item: Item, fields: Fields): Item & Fields =>
  Object.assign({}, item, fields);

const rememberTaskRow = rememberRows<Task, TaskRow>();
const rememberSessionRow = rememberRows<SessionItem, FilteredSessionRow>();

export function toTaskRow(
  task: Task,
  { plan, event }: Reason,
  { state, defaultDuration, forBoard }: Circumstances,
): TaskRow {
  const hasChildren = isParent(task, state);
  const values = [hasChildren, defaultDuration, forBoard, plan?.end, event?.start, getUserTimeZone()];
  return rememberTaskRow(task, values, () =>
    extend(task, {
      sortOptions: prepareSortOfTask(task, plan, event, defaultDuration),
      directPriority: hasDirectPriority(task),
      directPlan: hasDirectPlan(task),
      isParent: hasChildren,
      isScheduledAble: isScheduledAbleNode(task, state),
      ...(forBoard && { hasCascadingPlan: hasCascadePlan(task, state) }),
    }),
  );
}

export function toSessionRow(
  session: SessionItem,
  { event }: Reason,
  { state, defaultDuration }: Circumstances,
): FilteredSessionRow {
  const hasChildren = isParent(session.task, state);
  return rememberSessionRow(session, [hasChildren, defaultDuration, event?.start, getUserTimeZone()], () =>
    extend(session, {
      sortOptions: prepareSortObjectForSession(session, event, defaultDuration),
      isParent: hasChildren,
    }),
  );
}

export type FilterRow = TaskRow | FilteredSessionRow;
