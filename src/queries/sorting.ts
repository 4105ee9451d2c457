import { type DateInput, getEpochOfDate } from '@/core/dates';
import type { Budget, CalendarEvent, Task } from '@/core/documents';
import { getEventStart } from '@/core/getters/event';
import { getBudgetName } from '@/core/getters/labels';
import {
  getCreatedAt,
  getOwnDueDate,
  getStatus,
  getTaskName,
  getTaskRemainingTime,
} from '@/core/getters/task';
import { getLatestPlan } from '@/core/selectors';
import type { ById, PlansByTask } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { namesOf } from '@/core/vocabulary';

/** "DECS" is how the value is spelt. */
export const SORT_DIRECTION = namesOf('DECS', 'ASC');
export const SUGGESTION_SORT_BY = namesOf('STATUS', 'PLAN', 'TASK_NAME');

type List<Item> = readonly Item[] | null | undefined;
type Key = number | string | undefined;

/** Made at the first sorting by text: a slow browser takes 50 ms for it. */
let collator: Intl.Collator | undefined;

/** In the order of the user's language, and "Task 9" before "Task 10". */
export function compareTexts(a: string, b: string): number {
  collator ??= new Intl.Collator(undefined, { numeric: true });
  return collator.compare(a, b);
}

function compareKeys(a: Key, b: Key): number {
  if (a === undefined || b === undefined) return Number(a !== undefined) - Number(b !== undefined);
  return typeof a === 'string' && typeof b === 'string' ? compareTexts(a, b) : Number(a) - Number(b);
}

/** Sorts a copy. Items without a key come first. Each key is worked out once, as dates are dear to read. */
const sortBy = <Item>(items: List<Item>, keyOf: (item: Item) => Key): Item[] =>
  (items ?? [])
    .map((item) => ({ item, key: keyOf(item) }))
    .sort((a, b) => compareKeys(a.key, b.key))
    .map(({ item }) => item);

function instantOf(date: DateInput | null | undefined): number | undefined {
  const epoch = date ? getEpochOfDate(date) : Number.NaN;
  return Number.isNaN(epoch) ? undefined : epoch;
}

export const sortByDueDate = (tasks: List<Task>): Task[] =>
  sortBy(tasks, (task) => instantOf(getOwnDueDate(task)));

export const sortByRemainingTime = (tasks: List<Task>): Task[] =>
  sortBy(tasks, (task) => getTaskRemainingTime(task) || undefined);

export const sortByCreatedAt = (tasks: List<Task>): Task[] =>
  sortBy(tasks, (task) => instantOf(getCreatedAt(task)));

export const sortByStatus = (tasks: List<Task>): Task[] => sortBy(tasks, (task) => getStatus(task) ?? '');

/** By the end of the task's latest plan. */
export const sortByPlan = (tasks: List<Task>, plansMapToNodeId: PlansByTask): Task[] =>
  sortBy(tasks, ({ id }) => instantOf(getLatestPlan(plansMapToNodeId, id)?.end));

/** By the name of the task's own zone. The list itself while no zones are loaded. */
export const sortByZone = (
  tasks: List<Task>,
  budgetsById: ById<Budget> | null | undefined,
): readonly Task[] =>
  !budgetsById || isObjectEmpty(budgetsById)
    ? (tasks ?? [])
    : sortBy(tasks, ({ zentConfig }) => getBudgetName(budgetsById[zentConfig?.budgetZoneId ?? '']) ?? '');

export const sortBundleListByEventStart = <Row extends { readonly event?: CalendarEvent | null }>(
  rows: List<Row>,
): Row[] => sortBy(rows, ({ event }) => instantOf(getEventStart(event)));

export const sortSuggestionByStatus = <Row extends { readonly suggestionStatusOrder?: number | null }>(
  rows: List<Row>,
): Row[] => sortBy(rows, ({ suggestionStatusOrder }) => suggestionStatusOrder ?? undefined);

export const sortSuggestionByPlan = <Row extends { readonly planSortValue?: DateInput | null }>(
  rows: List<Row>,
): Row[] => sortBy(rows, ({ planSortValue }) => instantOf(planSortValue));

export const sortSuggestionByTaskName = <Row extends { readonly task?: Task | null }>(
  rows: List<Row>,
): Row[] => sortBy(rows, ({ task }) => (task ? getTaskName(task) : undefined));

/** Every collection keeps its names in the same field. */
export const sortCollectionByName = <Document extends { readonly name?: string | null }>(
  documents: List<Document>,
  _collection?: string,
): Document[] => sortBy(documents, ({ name }) => name ?? '');

/** Last deleted first. Sorts the given list itself. */
export const sortByTrashedAt = <Item extends { readonly trashedAt?: number | null }>(items: Item[]): Item[] =>
  items.sort((a, b) => (b.trashedAt ?? 0) - (a.trashedAt ?? 0));

export { comparatorForTreeOrder, getTreeOrderOfTask, sortByTreeOrder } from './treeOrder';
