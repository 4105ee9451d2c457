import type { Criterion, Task } from '@/core/documents';
import { getFirestoreOrderedByCollection } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { type FilterObject, ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { getDefaultTimeBlocked } from '@/queries/settings';
import { getDefaultDuration, inTrashTask } from '@/queries/taskPredicates';
import { readCriteria } from './criteria';
import { CriteriaType, type CriterionKind, kindOf } from './criterionKinds';
import type { MakeTest, RunContext, SessionItem, Test } from './itemRules';
import { type FilterRow, toSessionRow, toTaskRow } from './rows';
import { select } from './selection';
import { applySort } from './sorting';

/**
 * The tasks that meet the filter's criteria, then the sessions, and both sorted as the filter says. A recurring
 * task is listed either itself or by its sessions.
 */
export function filter(
  state: RootState,
  getSessions: () => readonly SessionItem[],
  filterObject: FilterObject | null | undefined,
  forBoard = false,
): readonly FilterRow[] {
  const criteria = readCriteria(filterObject);
  if (!filterObject || criteria.length === 0) return [];
  const context = getContext(state);
  const { reasons, ...selected } = select(state, getSessions, criteria, forBoard);

  const sessions = selected.sessions.filter(makeSessionTest(criteria, context));
  const listedIds = new Set(sessions.map(({ task }) => task.id));
  const isListed = makeTaskTest(criteria, context);
  const tasks = selected.tasks.filter((task) => isListed(task) && !listedIds.has(task.id));

  const circumstances = { ...context, forBoard };
  return applySort(filterObject, [
    ...tasks.map((task) => toTaskRow(task, reasons.get(task) ?? {}, circumstances)),
    ...sessions.map((session) => toSessionRow(session, reasons.get(session) ?? {}, circumstances)),
  ]);
}

/** The user's defaults count for the tasks that have no such setting. */
function getContext(state: RootState): RunContext {
  const { user } = ShareCodeValues;
  const timeMaps = getFirestoreOrderedByCollection(state, collections.TIME_MAPS);
  return {
    state,
    defaultDuration: getDefaultDuration(user),
    defaultTimeBlocked: getDefaultTimeBlocked(user) ?? false,
    defaultTimeMapId: timeMaps.find(({ defaultTimeMap }) => defaultTimeMap)?.id,
  };
}

/** The inbox and the root are no work, and what is in the trash is gone. */
const canBeListed = (task: Task): boolean => !task.isInbox && !task.isRoot && !inTrashTask(task);

const all =
  <Item>(tests: readonly Test<Item>[]): Test<Item> =>
  (item) =>
    tests.every((test) => test(item));

/**
 * Asked last: a duration counts only for a task without children, which takes longer to tell, and the parent is
 * mostly the root, below which everything lies.
 */
const lateKinds: readonly (string | null | undefined)[] = [CriteriaType.DURATION, CriteriaType.PARENT];

/** Kinds of criteria that this client doesn't know make no difference. */
const makeTests = <Item>(
  criteria: readonly Criterion[],
  choose: (kind: CriterionKind) => MakeTest<Item> | null | undefined,
  context: RunContext,
): Test<Item>[] =>
  [...criteria]
    .sort((a, b) => lateKinds.indexOf(a.type) - lateKinds.indexOf(b.type))
    .flatMap(({ type, value }) => {
      const kind = kindOf(type);
      return (kind && choose(kind)?.(value, context)) ?? [];
    });

const makeTaskTest = (criteria: readonly Criterion[], context: RunContext): Test<Task> =>
  all([...makeTests(criteria, ({ task }) => task, context), canBeListed]);

/** Some criteria look at the session itself, the others at its task. */
function makeSessionTest(criteria: readonly Criterion[], context: RunContext): Test<SessionItem> {
  const passesItself = all(makeTests(criteria, ({ session }) => session, context));
  const passesAsTask = all([
    ...makeTests(criteria, ({ session, task }) => (session ? undefined : task), context),
    canBeListed,
  ]);
  return (row) => passesItself(row) && passesAsTask(row.task);
}
