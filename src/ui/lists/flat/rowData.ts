/*
 * Describes the rows of flat lists, reads ids and session state from them, and holds the table of
 * sort orders. The readers take an agenda row with a task or event inside as well as a bare task,
 * whose own id then counts. Each order pairs a label with a function over tasks, and those by plan
 * and by zone also draw on the context passed along.
 */
import type { Task } from '@/core/documents';
import type { ById, ListRow, PlansByTask, StoredDocuments } from '@/core/store/state';
import { SessionStatus } from '@/core/vocabulary';
import {
  sortBundleListByEventStart,
  sortByCreatedAt,
  sortByDueDate,
  sortByPlan,
  sortByRemainingTime,
  sortByStatus,
  sortByTrashedAt,
  sortByTreeOrder,
  sortByZone,
} from '@/queries/sorting';

/** A row of the agenda, of a filter's result or of a bundle, or a task itself. */
export interface FlatRow extends ListRow {
  readonly draggable?: boolean;
  readonly focused?: boolean;
  /** Minutes. */
  readonly eventDuration?: number | null;
}

/** An event without a task has none. */
export const getTaskIdOfRow = (row: ListRow): string | undefined =>
  row.task?.id ?? (row.event ? undefined : row.id);

/**
 * In a filter the event's id is left out even when the row has an event, so the row stands for its
 * task alone.
 */
export const getItemData = (row: ListRow, isInAdvancedFilter: boolean) => ({
  taskId: getTaskIdOfRow(row),
  eventId: isInAdvancedFilter ? undefined : row.event?.id,
});

/**
 * A row without session data counts as not completed.
 */
export const getFlatListIsSessionCompleted = (row: ListRow): boolean =>
  row.sessionProps?.status === SessionStatus.COMPLETED;

interface SortContext {
  readonly plansMapToNodeId: PlansByTask;
  readonly budgets: ById<StoredDocuments['budgets']>;
}

interface SortOption {
  readonly label: string;
  readonly sort: (tasks: readonly Task[], context: SortContext) => readonly Task[];
}

/**
 * `satisfies` checks each entry but keeps the exact keys in the type. The order by deletion gets a
 * copy, so the caller's array can't be reordered in place.
 */
export const FlatListSortByItems = {
  TRASHED_AT: { label: 'Last Deleted', sort: (tasks) => sortByTrashedAt([...tasks]) },
  PLAN: {
    label: 'Plan End Date',
    sort: (tasks, { plansMapToNodeId }) => sortByPlan(tasks, plansMapToNodeId),
  },
  DUE_DATE: { label: 'Due Date', sort: (tasks) => sortByDueDate(tasks) },
  TREE_ORDER: { label: 'Tree Order', sort: (tasks) => sortByTreeOrder(tasks) },
  ZONE: { label: 'Zone', sort: (tasks, { budgets }) => sortByZone(tasks, budgets) },
  STATUS: { label: 'Status', sort: (tasks) => sortByStatus(tasks) },
  DURATION: { label: 'Duration', sort: (tasks) => sortByRemainingTime(tasks) },
  CREATION_TIME: { label: 'Creation Time', sort: (tasks) => sortByCreatedAt(tasks) },
  /** Tasks have no start: only the rows of a bundle are put in this order. */
  EVENT_START: { label: 'Start time', sort: (tasks) => tasks },
} as const satisfies Record<string, SortOption>;

export const sortBundleRows = (rows: readonly FlatRow[]): readonly FlatRow[] =>
  sortBundleListByEventStart(rows);
