import { createTestStorages } from '@tests/support/app';
import { createRandom, type Random } from '@tests/support/contractCases';
import { checkOrder } from '@tests/support/order';
import { checkWork, describeWork } from '@tests/support/workChecks';
import { expect, test, vi } from 'vitest';
import { convertToValidDateFormat } from '@/core/dates';
import type { Task } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import type { ById } from '@/core/store/state';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { inTrashTask, isCompleteTask } from '@/queries/taskPredicates';
import { addNewEvent, deletePartialEvent } from '@/services/partialCompletion/edit';

/** COMMANDS_SEED repeats what a failed run has printed. COMMANDS_RUNS makes the test longer. */
const firstSeed = Number(process.env.COMMANDS_SEED ?? Math.floor(Math.random() * 1e9));
const runs = Number(process.env.COMMANDS_RUNS ?? 2);
const spellsPerRun = 50;
const commandsPerSpell = 6;

test(
  `what the user saw is stored and in order, and what was refused is not (seed ${firstSeed})`,
  async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    for (let seed = firstSeed; seed < firstSeed + runs; seed++) {
      const given: string[] = [];
      vi.useRealTimers();
      await run(createRandom(seed), given).catch((error: unknown) => {
        throw new Error(`COMMANDS_SEED=${seed}, after ${given.slice(-2 * commandsPerSpell - 1)}`, {
          cause: error,
        });
      });
    }
  },
  60_000 + runs * 20_000,
);

/** With modules of its own, as every start of the app has. */
async function start(storages: ReturnType<typeof createTestStorages>) {
  vi.resetModules();
  const { startCommandTab } = await import('@tests/support/commands');
  return {
    tab: await startCommandTab(storages),
    ...(await import('@/core/uiState/actions')),
    tasks: await import('@/operations/tasks'),
    plans: await import('@/operations/plans'),
    events: await import('@/operations/events'),
    sessions: await import('@/operations/sessions'),
    selection: await import('@/operations/selection'),
    priorities: await import('@/operations/priorities'),
    dependencies: await import('@/operations/dependencies'),
    agenda: await import('@/operations/agenda'),
    api: (await import('@/core/rest/apiService')).ApiService,
  };
}

type App = Awaited<ReturnType<typeof start>>;

async function untilDelivered(): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve));
  // No user does two things in the same millisecond.
  vi.setSystemTime(Date.now() + 1);
}

async function run(random: Random, given: string[]): Promise<void> {
  const storages = createTestStorages();
  let app = await start(storages);
  for (let count = 0; count < spellsPerRun; count++) {
    const spell = random.pick(['online', 'online', 'offline', 'offline', 'refused', 'restart']);
    const { service, takeReports } = app.tab;
    const before = getDocuments(app);
    given.push(`(${spell})`);
    service.setOnline(spell === 'online' || (spell === 'refused' && random.chance(0.5)));
    service.refuseWrites(spell === 'refused');

    if (spell === 'online') {
      vi.setSystemTime(Date.now() + random.below(3) * 3_600_000);
      await app.tab.dispatch(updateSchedule(app));
    }
    let savedDrafts = 0;
    for (let step = 0; step < commandsPerSpell; step++) {
      const [name, getCommand] = random.pick(Object.entries(getCommands(app, random)));
      given.push(name);
      const answer = await app.tab.dispatch(getCommand());
      if (name === 'quickAdd' && answer) savedDrafts++;
      await untilDelivered();
      if (spell !== 'refused') {
        checkWork(getDocuments(app));
        const trip = random.pick(Object.entries(getRoundTrips(app, random)));
        given.push(trip[0]);
        await takeRoundTrip(app, trip[1]);
      }
    }

    const seen = getDocuments(app);
    if (spell === 'restart') {
      await service.documents.close();
      app = await start(storages);
    }
    app.tab.service.setOnline(true);
    // A refused write is tried once more, when all before it have ended.
    await app.tab.put().catch(untilDelivered);
    app.tab.service.refuseWrites(false);
    await app.tab.put();

    const stored = getDocuments(app);
    expect(stored).toEqual(spell === 'refused' ? before : seen);
    checkOrder(stored.tasks, stored.plans);
    checkReports(takeReports(), spell, savedDrafts);
    const { showSpinnerIds, showFullPageSpinner } = app.tab.getState().applicationReducer;
    expect([showSpinnerIds, showFullPageSpinner]).toEqual([{}, false]);
  }
  await app.tab.service.documents.close();
}

/** The server's part alone: the command would wait until no data has come for a while. */
const updateSchedule =
  ({ api }: App): Operation<Promise<void>> =>
  async (_dispatch, _getState, { getFirebase }) => {
    await api.reschedule(async () => (await getFirebase().auth().currentUser?.getIdToken()) ?? '');
    await untilDelivered();
  };

/** A command, and what takes it back. */
type RoundTrip = readonly [there: Operation<unknown>, back: Operation<unknown>] | null;

function getRoundTrips({ tab, tasks, events, sessions }: App, random: Random): Record<string, RoundTrip> {
  const all = getOrderedDocuments({ tab });
  const open = all.tasks.filter(
    (task) => !task.isRoot && !task.isInbox && !isCompleteTask(task) && !inTrashTask(task),
  );
  const block = random.pick([
    null,
    ...all.events.filter(({ inTrash, temp, completed, taskId }) => !inTrash && !temp && !completed && taskId),
  ]);
  const { id = '' } = random.pick([null, ...open]) ?? {};
  const series = random.pick([null, ...all.plans.filter(({ recurrencePattern }) => recurrencePattern)]);
  const session = [{ start: series?.start ?? '' }];
  const apply = (action: 'COMPLETE' | 'UNDO_COMPLETE' | 'SKIP' | 'UNDO_SKIP') =>
    sessions.applyActionOnSelectedSessions(series?.taskId ?? '', series?.id, session, action);
  const status = tab
    .task(series?.taskId)
    .recurrenceInfo?.exceptions?.find(({ sessionId }) => sessionId?.start === series?.start)?.status;
  return {
    'tick task': id ? [tasks.markComplete([id], true), tasks.markComplete([id], false)] : null,
    'tick block': block && [events.completeEvent(block.id, true), events.completeEvent(block.id, false)],
    'tick session': series && !status ? [apply('COMPLETE'), apply('UNDO_COMPLETE')] : null,
    'skip session': series && !status ? [apply('SKIP'), apply('UNDO_SKIP')] : null,
    'trash task': id ? [tasks.setTrash([id], true), tasks.setTrash([id], false)] : null,
  };
}

async function takeRoundTrip(app: App, trip: RoundTrip): Promise<void> {
  if (!trip) return;
  const before = describeWork(getDocuments(app));
  if (!(await app.tab.dispatch(trip[0]))) return;
  await untilDelivered();
  checkWork(getDocuments(app));
  await app.tab.dispatch(trip[1]);
  await untilDelivered();
  expect(describeWork(getDocuments(app))).toEqual(before);
}

const getPlace = ({ parentTreeOrder = '', order }: Partial<Task>) =>
  parentTreeOrder + String(order).padStart(7, '0');

function getDocuments({ tab }: Pick<App, 'tab'>) {
  const { tasks, completedTasks, plans, events } = tab.getState().firestore.data;
  const list = <Document extends { readonly id: string }>(byId: ById<Document> | null | undefined) =>
    Object.values(byId ?? {}).sort((a, b) => (a.id < b.id ? -1 : 1));
  return { tasks: list({ ...tasks, ...completedTasks }), plans: list(plans), events: list(events) };
}

/** Ids differ from run to run, places and times don't. */
function getOrderedDocuments({ tab }: Pick<App, 'tab'>) {
  const { tasks, plans, events } = getDocuments({ tab });
  const getPlaceOf = (taskId: string | null | undefined) => getPlace(tab.task(taskId));
  const order = <Document>(documents: Document[], getKey: (document: Document) => string) =>
    documents.sort((a, b) => (getKey(a) < getKey(b) ? -1 : 1));
  return {
    tasks: order(tasks, getPlace),
    plans: order(plans, ({ taskId }) => getPlaceOf(taskId)),
    events: order(events, ({ start, taskId }) => `${start} ${getPlaceOf(taskId)}`),
  };
}

function getCommands(app: App, random: Random): Record<string, () => Operation<unknown>> {
  const { tab, tasks, plans, events, sessions, selection, priorities, dependencies, agenda } = app;
  const all = getOrderedDocuments(app);
  const parents = all.tasks;
  const own = parents.filter(({ isRoot, isInbox }) => !isRoot && !isInbox);
  const task = random.pick(own.length > 0 ? own : [{ id: 'unknown' } as Task]);
  const { id } = task;
  const ids = [id, ...own.filter(() => random.chance(1 / own.length)).map((each) => each.id)];
  const parent = random.pick(parents);
  const sibling = random.pick([null, ...own.filter((each) => each.parent === parent.id)]);
  const planId = random.pick([null, ...(task.zentConfig?.plans ?? task.inheritedConfigs?.plans ?? [])]);
  const blocks = own.flatMap((each) =>
    all.events.filter(({ taskId, inTrash }) => taskId === each.id && !inTrash),
  );
  const event = random.pick([null, ...blocks]);
  const day = convertToValidDateFormat(new Date(2026, 5, 10 + random.below(5)));
  const times = { start: `${day}T15:00:00`, end: `${day}T16:00:00` };
  const recurringObject = { start: day, optionType: 'DAILY', interval: 1 } as const;
  const parse = random.pick<InLineParsingObject>([
    {},
    { duration: 20, priorityLevel: 1 + random.below(3) },
    { planActionTypes: ['HAS_DATED_PLAN'], start: day, end: day },
    { planActionTypes: ['HAS_FIXED_PLAN'], ...times },
    { planActionTypes: ['HAS_FIXED_PLAN', 'HAS_DUE_DATE'], start: times.end, end: times.end, dueDate: day },
    { planActionTypes: ['HAS_RECURRING_PLAN'], recurringObject },
  ]);
  const action = parse.planActionTypes?.[0] ?? 'HAS_SOMEDAY_PLAN';
  const flag = random.chance(0.5);
  const withSelection =
    (command: Operation<unknown>): Operation<unknown> =>
    (dispatch) => {
      dispatch(app.updateSelectedData(ids.map(tab.task)));
      return dispatch(command);
    };

  return {
    add: () =>
      tasks.addTasks([{ name: 'A' }, { name: 'B', shortNote: 'S' }], parent, sibling, null, null, parse),
    quickAdd: () => async (dispatch) => {
      const [draft] = dispatch(tasks.addTasks([{ name: '', inTrash: true }], parent));
      await untilDelivered();
      return dispatch(tasks.updateTaskWithSubTree(draft, {}, { ...parse, name: 'Q', inTrash: false }));
    },
    edit: () => tasks.updateTaskWithSubTree(id, {}, { ...parse, name: `Edited ${random.below(9)}` }),
    move: () => tasks.moveTasks(ids, parent, sibling),
    copy: () => {
      if (own.length > 40) return tasks.deleteTasks(ids);
      return flag ? tasks.pasteCopiedTasks(ids, parent, sibling) : tasks.duplicateTasks(ids);
    },
    complete: () => tasks.markComplete(ids, flag),
    hold: () => tasks.onHold(ids, flag),
    trash: () => tasks.setTrash(ids, flag),
    emptyTrash: () => tasks.emptyTrash(),
    inheritance: () => tasks.updateTaskNoInheritance(id, flag),
    zone: () => (flag ? tasks.assignBudgetToNode(id, [{ id: day }]) : tasks.removeBudgetFromNode(id)),
    note: () => tasks.addOrUpdateTaskDetail(null, { note: day }, id, day),
    setPlan: () => plans.setPlan(id, planId, action, parse.start, parse.end, recurringObject),
    deletePlan: () => plans.deletePlan(planId, id, false),
    dueDate: () => plans.dueDateOnChange(id, day),
    duration: () => plans.updateDuration(id, planId, flag ? 45 : null),
    defer: () => plans.defer(planId, id, {}, null, null, 'ONE_DAY'),
    createEvent: () =>
      events.createEvent({ id: tab.service.documents.newId(), name: 'E', ...times }, parent.id),
    completeEvent: () => events.completeEvent(event?.id, !event?.completed),
    unplan: () => events.unPlanRelatedTask(event?.id),
    moveEvent: () =>
      events.updateEvent(event?.id, { ...event, ...times, pinned: event?.type === 'DYNAMIC' }, event?.parent),
    pin: () => events.updateEvent(event?.id, { ...event, pinned: !event?.pinned }, event?.parent),
    deferEvent: () => plans.defer(event?.planId, event?.taskId, event?.sessionId, event, null, 'TWO_DAYS'),
    partialWork: () => (dispatch) => {
      // Of a series, the popup asks for a session first.
      const series = all.plans.find(({ taskId, recurrencePattern }) => taskId === id && recurrencePattern);
      const sessionId = series?.start ? { start: series.start } : undefined;
      const data = dispatch(sessions.prepareDataForPartialComplete(id, sessionId));
      if (!data) return false;
      const from = `2026-06-0${1 + random.below(9)}T0${random.below(9)}`;
      const added = addNewEvent(`${from}:00:00`, `${from}:${flag ? 10 : 50}:00`, data);
      const first = added.events[0];
      const changed = flag && first ? deletePartialEvent(first.id, added) : added;
      return dispatch(sessions.savePartialCompleteData(changed));
    },
    session: () =>
      sessions.applyActionOnSelectedSessions(id, planId, [{ start: day }], flag ? 'SKIP' : 'COMPLETE'),
    work: () => sessions.updateCompletedAndRemaining(id, planId, null, flag ? 0 : 10, 10),
    level: () => priorities.updateTaskPriority(id, 1 + random.below(3)),
    removePriority: () =>
      flag
        ? priorities.removePriority(task)
        : withSelection(priorities.removeDirectPriorityFromSelectedItems()),
    cascadePriority: () => priorities.cascadePriority(parent),
    reorder: () => {
      const list = own.filter((each) => each !== task).sort((a, b) => (a.priority ?? 0) - (b.priority ?? 0));
      const index = random.below(list.length + 1);
      return priorities.dragAndDropInPriorityList(index, [
        ...list.slice(0, index),
        task,
        ...list.slice(index),
      ]);
    },
    reverseLevels: () =>
      priorities.dragAndDropInPriorityMasterList(
        [...tab.getState().applicationReducer.priorityMasterList].reverse(),
      ),
    // On events only: where tasks wait for each other in a circle, the server writes too.
    depend: () =>
      flag
        ? dependencies.addDependentTask(id, null, event?.id)
        : dependencies.removeDependent(id, null, task.dependencies?.[0]?.entityId),
    drop: () => {
      const rows = blocks.map((block) => ({
        event: block,
        task: tab.task(block.taskId),
        isLeaf: true,
        sectionStart: day,
      }));
      const list = [{ isSection: true, date: day }, ...rows];
      const planned = { name: '', planActionTypes: ['HAS_DATED_PLAN'], start: day, end: day } as const;
      const index = 1 + random.below(list.length);
      return flag
        ? agenda.dragAndDropInAgenda(index, list)
        : agenda.addTaskInAgenda(parent, planned, index, list);
    },
    planSelected: () =>
      withSelection(selection.setPlanForSelectedItems(action, parse.start, parse.end, recurringObject)),
    unplanSelected: () => withSelection(selection.removePlansFromSelectedItems()),
    editSelected: () =>
      withSelection(async (dispatch) => {
        const shared = dispatch(selection.getDetailSnippetDataInMultiSelect());
        await untilDelivered();
        dispatch(tasks.updateTaskWithSubTree(shared, {}, { timeBlocked: flag, priorityLevel: 1 }));
        await untilDelivered();
        return dispatch(selection.batchUpdateSelectedItems(shared));
      }),
  };
}

function checkReports(reports: readonly string[], spell: string, savedDrafts: number): void {
  if (spell === 'refused') {
    expect(reports.filter((report) => report.startsWith('INFO'))).toEqual([]);
    return;
  }
  // The rules may refuse a command, but what they let pass must not fail on its way.
  expect(reports.filter((report) => /^FATAL|before saving/.test(report))).toEqual([]);
  const told = reports.filter((report) => /New task added|^WARING/.test(report));
  if (spell !== 'restart') expect(told.length).toBeGreaterThanOrEqual(savedDrafts);
  expect(told.filter((report) => report.startsWith('INFO')).length).toBeLessThanOrEqual(savedDrafts);
}
