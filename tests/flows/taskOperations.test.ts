/*
 * Runs the task operations against one command tab and checks three things: the answer of a
 * command, what the documents look like afterwards, and what was reported to the user. The tab is
 * started once, and each test gets a fresh task to work below, so tests are kept apart by their
 * subtree and not by a new store. Reports are taken away as they are read, which lets a test check
 * them step by step. Zoom, filter and online state belong to the shared tab, so a test that goes
 * offline has to come back online before it ends.
 */
import { type CommandTab, everyDay, plannedToday, startCommandTab, today } from '@tests/support/commands';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { AlertMessages } from '@/core/rest/messages';
import { getExpanded, getSearchExpanded } from '@/core/selectors';
import { setOnline } from '@/core/uiState/actions';
import { ServiceMessages } from '@/model/changes/messages';
import { createEvent } from '@/operations/events';
import { setPlan } from '@/operations/plans';
import * as tasks from '@/operations/tasks';
import { loadFilter, search, toggleExpandCollapse, updateBreadCrumbsStack } from '@/operations/views';
import { getAllPlans } from '@/queries/plans';
import { isActiveTask } from '@/queries/taskPredicates';
import { getChildren, getTaskList } from '@/queries/tasks';

let tab: CommandTab;
/** A task of the test's own, to work below. */
let top: string;
beforeAll(async () => {
  // Several tests provoke errors on purpose. With the console silent, an unexpected one shows only
  // through reports and expectations.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  tab = await startCommandTab();
});
beforeEach(async () => {
  top = await tab.add('Top');
  // Drops whatever adding the task reported, so each test starts with an empty list.
  tab.takeReports();
});

/**
 * The default parent is read at each call, so it is the current test's task. The ids come back in
 * the order of the names.
 */
const addAll = (names: readonly string[], parentId = top) =>
  tab.run(
    tasks.addTasks(
      names.map((name) => ({ name })),
      tab.task(parentId),
    ),
  );

describe('adding', () => {
  test('tasks go to the end, or below the one named, and to the bottom of the default level', async () => {
    // A priority that the parent passes down would count more.
    await tab.run(tasks.updateTaskNoInheritance(top, false));
    const [a, b] = await addAll(['a', 'b']);
    await addAll(['d']);
    // The third argument names the sibling to follow: c lands behind b although d is already
    // there.
    await tab.run(tasks.addTasks([{ name: 'c' }], null, tab.task(b)));
    expect(tab.namesBelow(top)).toEqual(['a', 'b', 'c', 'd']);
    // Priorities are compared with the parent's: a lies 1000 above it and b 2000.
    expect([a, b].map((id) => Number(tab.task(id).priority) - Number(tab.task(top).priority))).toEqual([
      1000, 2000,
    ]);
    expect(tab.task(a)).toMatchObject({ ancestors: [tab.rootId, top], userId: tab.uid });
  });

  test('a draft gets the plan and its parent none; saving it says so, also after a while offline', async () => {
    // A draft is a task with an empty name that lies in the trash until it is saved.
    const draft = await tab.add({ name: '', inTrash: true }, top, plannedToday);
    expect(tab.plansOf(draft)).toMatchObject([{ start: today, end: today }]);
    expect(tab.plansOf(top)).toEqual([]);

    tab.service.setOnline(false);
    // Offline the command still answers true and the state changes at once, but the message waits
    // until the service has taken the change.
    expect(tab.dispatch(tasks.updateTaskWithSubTree(draft, {}, { name: 'Call', inTrash: false }))).toBe(true);
    await vi.waitFor(() => expect(tab.task(draft)).toMatchObject({ name: 'Call', inTrash: false }));
    expect(tab.takeReports()).toEqual([]);
    tab.service.setOnline(true);
    await tab.put();
    expect(tab.takeReports()).toEqual(['INFO: New task added.']);
  });

  test('a cancelled draft leaves nothing behind, and cannot be saved any more', async () => {
    const draft = await tab.add({ name: '', inTrash: true }, top, plannedToday);
    expect(tab.task(top).isParent).toBe(true);
    // The unknown id must not stop the deletion. With its only child gone, the parent loses its
    // isParent flag again.
    await tab.run(tasks.deleteTasks([draft, 'unknown']));
    expect([tab.namesBelow(top), tab.plansOf(draft), tab.task(top).isParent]).toEqual([[], [], false]);
    // Saving must not bring the deleted draft back as a new task; it is refused and reported.
    expect(await tab.run(tasks.updateTaskWithSubTree(draft, {}, { name: 'Call', inTrash: false }))).toBe(
      false,
    );
    expect(tab.takeReports()).toEqual([`LOGICAL_ERROR: ${ServiceMessages.errorItemIsGone}`]);
  });

  test('an invalid date costs the plan, not the task', async () => {
    // The end overrides the valid one of plannedToday. The plan is dropped, while the duration of
    // 20 still reaches the task.
    const id = await tab.add('a', top, { ...plannedToday, end: 'never', duration: 20 });
    expect(tab.task(id)).toMatchObject({ name: 'a', duration: { remainingTime: 20 } });
    expect(tab.plansOf(id)).toEqual([]);
  });

  test('each new task gets its note, and the task that is saved along keeps its new place as a parent', async () => {
    const inputs = ['x', 'y'].map((fakeId) => ({
      fakeId,
      name: fakeId,
      shortNote: 'S',
      longNote: `<p>${fakeId}</p>`,
    }));
    // The result is keyed by the fakeId of each input. The last argument is saved on the parent in
    // the same change and must not undo the isParent that the new children bring.
    const { x, y } = await tab.run(
      tasks.addTasksWithMapOfReturnIds(inputs, top, null, null, tab.task(top), null, { name: 'Renamed' }),
    );
    expect([await tab.readNotes(x?.id ?? ''), await tab.readNotes(y?.id ?? '')]).toEqual([
      ['<p>x</p>'],
      ['<p>y</p>'],
    ]);
    // The fakeId only links inputs to results: it stays out of the stored task, while the reducer
    // keeps the map.
    expect(tab.task(x?.id)).not.toHaveProperty('fakeId');
    expect(tab.task(top)).toMatchObject({ name: 'Renamed', isParent: true });
    expect(tab.getState().taskReducer.mapOfAddedTasksWithFakeId).toEqual({ x, y });
  });

  test('quick add files under the zoomed task, and elsewhere or from outside under the inbox', () => {
    const getParentId = (forceInbox?: boolean) => tab.dispatch(tasks.getQuickAddTaskParent(forceInbox))?.id;
    tab.dispatch(updateBreadCrumbsStack(top));
    // The zoomed task is the parent unless the caller forces the inbox. Under the TODAY filter
    // below, the earlier zoom no longer counts.
    expect([getParentId(), getParentId(true)]).toEqual([top, tab.inboxId]);
    tab.dispatch(loadFilter('TODAY'));
    expect(getParentId()).toBe(tab.inboxId);
  });
});

describe('moving and copying', () => {
  test('a move answers whether it took place', async () => {
    const [a = '', b = '', c = ''] = await addAll(['a', 'b', 'c']);
    // With no neighbour named, a goes to the end: b, c, a. Putting c before b then gives c, b, a.
    expect(await tab.run(tasks.moveTasks([a], tab.task(top)))).toBe(true);
    expect(await tab.run(tasks.moveTasks([c], tab.task(top), null, tab.task(b)))).toBe(true);
    // The named neighbour is not a child of the new parent, so there is no place to find. This
    // false comes without a report, unlike the next one, where a task would move below its own
    // child.
    expect(await tab.run(tasks.moveTasks([a], tab.task(top), tab.task(tab.rootId)))).toBe(false);
    expect(tab.takeReports()).toEqual([]);
    expect(await tab.run(tasks.moveTasks([top], tab.task(a)))).toBe(false);
    expect(tab.takeReports()).toEqual([expect.stringContaining('LOGICAL_ERROR: The new parent title')]);
    expect(tab.namesBelow(top)).toEqual(['c', 'b', 'a']);
    // Asks for the gap in front of b: c lies before it and b itself after it.
    expect(tab.dispatch(tasks.getBeforeAndAfterTask(tab.task(b), true))).toMatchObject({
      beforeItem: { id: c },
      afterItem: { id: b },
    });
  });

  test('pasted copies take over from their new parent; a refused paste writes nothing', async () => {
    const source = await tab.add('source', top);
    await tab.add({ name: 'child', shortNote: 'S', longNote: 'Long' }, source);
    const target = await tab.add('target', top, plannedToday);
    expect(await tab.run(tasks.pasteCopiedTasks([source], tab.task(target)))).toBe(true);
    const [copy] = getChildren(target, tab.getState());
    const [child] = getChildren(copy?.id, tab.getState());
    // The child inherits the plan of the target it was pasted under. Its parent is still called
    // 'source', since pasting, unlike duplicating, adds no 'Copy of'.
    expect(child).toMatchObject({
      parentName: 'source',
      ancestors: [tab.rootId, top, target, copy?.id],
      inheritedConfigs: { plans: tab.task(target).zentConfig?.plans },
    });
    expect(await tab.readNotes(child?.id ?? '')).toEqual(['Long']);

    await tab.run(tasks.setTrash([target], true));
    // The whole task list is compared, so a paste refused halfway would show in any task it had
    // touched.
    const before = getTaskList(tab.getState());
    expect(await tab.run(tasks.pasteCopiedTasks([source], tab.task(target)))).toBe(false);
    expect(tab.takeReports()).toEqual(['LOGICAL_ERROR: Cannot move to a trash item']);
    expect(getTaskList(tab.getState())).toEqual(before);
  });

  test('open work gets no place below finished work, and comes back beside it', async () => {
    const [kitchen = '', open = '', done = ''] = await addAll(['Kitchen', 'open', 'done']);
    const sink = await tab.add('Sink', kitchen);
    const tiles = await tab.add('Tiles', kitchen);
    const trashed = await tab.add('Tap', kitchen, plannedToday);
    const belowTrashed = await tab.add('Washer', trashed);
    const draft = await tab.add({ name: '', inTrash: true }, kitchen);
    // The lower task goes to the trash first, so it is there in its own right and not just along
    // with its parent.
    await tab.run(tasks.setTrash([belowTrashed], true));
    await tab.run(tasks.setTrash([trashed], true));
    // Moves the clock on, so the completion cannot carry the same time as the trashing before it.
    vi.setSystemTime(Date.now() + 1);
    await tab.run(tasks.markComplete([kitchen, done], true));
    // As another client may have stored it.
    const { inheritedConfigs, ...fields } = tab.task(sink);
    // Written directly, past the commands, which refuse to reopen a task below a completed one.
    // This leaves an open Sink below a finished Kitchen.
    await tab.put({ [`tasks/${sink}`]: { ...fields, completed: false } });
    tab.takeReports();

    tab.dispatch(updateBreadCrumbsStack(kitchen));
    // Kitchen is zoomed but finished, so quick add moves up to its parent.
    expect(tab.dispatch(tasks.getQuickAddTaskParent())?.id).toBe(top);
    const below = tab.task(kitchen);
    // Each of these would put open work below Kitchen. In the first, one open task among the two
    // is enough to refuse the whole move.
    for (const refused of [
      tasks.moveTasks([done, open], below),
      tasks.pasteCopiedTasks([open], below),
      tasks.duplicateTasks([sink]),
      createEvent({ id: 'e', name: 'E', start: `${today}T15:00:00`, end: `${today}T16:00:00` }, kitchen),
    ]) {
      expect(await tab.run<unknown>(refused)).toBe(false);
      expect(tab.takeReports()).toEqual(['LOGICAL_ERROR: This task is completed. Please reopen it first.']);
    }
    // Finished work may go below finished work; that is why 'done' is missing from the names below
    // Top later on.
    expect(await tab.run(tasks.moveTasks([done], below))).toBe(true);
    // Tiles was completed along with Kitchen and cannot be reopened, or given a plan, on its own.
    expect(await tab.run(tasks.markComplete([tiles], false))).toBe(false);
    expect(await tab.run(setPlan(tiles, null, 'HAS_DATED_PLAN', today, today))).toBe(false);
    expect(tab.takeReports()).toEqual([
      `LOGICAL_ERROR: ${ServiceMessages.errorReopenBelowCompletedTask}`,
      `WARING: ${ServiceMessages.errorSetPlanForCompletedTask}`,
    ]);

    await tab.run(tasks.setTrash([kitchen], true));
    await tab.run(tasks.updateTaskWithSubTree(draft, {}, { name: 'Q', inTrash: false }));
    // Restoring Washer brings its trashed parent Tap along. Neither Tap nor the saved draft Q can
    // return below Kitchen, so both land beside it in Top.
    await tab.run(tasks.setTrash([belowTrashed], false));
    expect(tab.namesBelow(top)).toEqual(['Kitchen', 'open', 'Q', 'Tap']);
    expect(tab.task(kitchen)).toMatchObject({ inTrash: true, completed: true });
    expect([draft, trashed, belowTrashed].map((id) => isActiveTask(tab.task(id)))).toEqual([
      true,
      true,
      true,
    ]);
    // Washer keeps its place below Tap, and Tap has its plan again.
    expect([tab.task(belowTrashed).parent, tab.plansOf(trashed)]).toMatchObject([
      trashed,
      [{ start: today }],
    ]);
  });

  test('duplicating needs a connection for notes, and ends its spinner whatever happens', async () => {
    const id = await tab.add({ name: 'a', shortNote: 'S', longNote: 'Long' }, top);
    tab.dispatch(setOnline(false));
    expect(await tab.run(tasks.duplicateTasks([id]))).toBe(false);
    tab.dispatch(setOnline(true));
    // Fails one read only, so the third attempt finds the real service again.
    vi.spyOn(tab.service.documents, 'readQuery').mockRejectedValueOnce(new Error('Unavailable'));
    expect(await tab.run(tasks.duplicateTasks([id]))).toBe(false);
    expect(tab.takeReports()).toEqual([
      `LOGICAL_ERROR: ${AlertMessages.offlineMessage}`,
      'FATAL_ERROR: Unavailable',
    ]);
    // Checked after both failures, the refusal and the thrown error, since either could leave the
    // spinner on.
    expect(tab.getState().applicationReducer.showFullPageSpinner).toBe(false);
    expect(await tab.run(tasks.duplicateTasks([id]))).toBe(true);
    expect(tab.namesBelow(top)).toEqual(['a', 'Copy of a']);
  });
});

describe('completion, hold and trash', () => {
  test('a completed task gets its plan back; the trash counts by the task, not by the view', async () => {
    const id = await tab.add('a', top, plannedToday);
    const trashed = await tab.add({ name: 'b', inTrash: true }, top);
    tab.dispatch(loadFilter('TRASH'));
    // In the trash view, a is still completed because it is not in the trash itself, while b is
    // passed over.
    expect(tab.dispatch(tasks.markComplete([id, trashed], true))).toBe(true);
    await tab.put();
    expect([tab.task(id).completed, tab.task(trashed).completed, tab.plansOf(id)]).toEqual([true, false, []]);
    expect(await tab.run(tasks.markComplete([id], false))).toBe(true);
    expect([tab.task(id).completed, tab.plansOf(id)]).toMatchObject([false, [{ start: today }]]);
  });

  test('two quick taps on a completed task bring its plan back once', async () => {
    const id = await tab.add('a', top, plannedToday);
    await tab.run(tasks.markComplete([id], true));
    const open = () => tab.dispatch(tasks.markComplete([id], false));
    // The second tap comes before the first has finished, so both start from the completed task.
    await Promise.all([open(), open()]);
    await tab.put();
    // Counts the plans by their task and not by the task's own list, so a second plan that the
    // list does not mention would show up.
    const own = getAllPlans(tab.getState()).filter(({ taskId }) => taskId === id);
    expect(own).toHaveLength(1);
    expect(tab.task(id).zentConfig?.plans).toEqual([own[0]?.id]);
  });

  test('a recurring task stops a completion, and is passed over by a hold', async () => {
    const plain = await tab.add('a', top);
    const recurring = await tab.add('b', top, everyDay);
    // One recurring task stops the completion of the whole selection: the plain one is still open
    // below.
    expect(await tab.run(tasks.markComplete([plain, recurring], true))).toBe(false);
    expect(await tab.run(tasks.onHold([recurring], true))).toBe(false);
    // A hold skips the recurring task and succeeds for the rest. It fails only when, as above,
    // nothing else is selected.
    expect(await tab.run(tasks.onHold([recurring, plain], true))).toBe(true);
    expect(tab.task(plain)).toMatchObject({ completed: false, zentConfig: { onHold: true } });
    expect(tab.task(recurring).zentConfig?.onHold).toBeFalsy();
    await tab.run(tasks.onHold([plain], false));
    // The mixed hold reports its success alone, and taking the hold off reports nothing.
    expect(tab.takeReports()).toEqual([
      expect.stringContaining('LOGICAL_ERROR: This is a recurring task'),
      expect.stringContaining('LOGICAL_ERROR: To pause a recurring task'),
      'INFO: Task(s) put on hold',
    ]);
  });

  test('what is restored while the trash is being emptied stays, with its note, and so do drafts', async () => {
    const draft = await tab.add({ name: '', inTrash: true });
    const gone = await tab.add({ name: 'gone', shortNote: 'S', longNote: 'Long' }, top);
    const kept = await tab.add({ name: 'kept', shortNote: 'S', longNote: 'Long' }, top);
    await tab.run(tasks.setTrash([gone, kept], true));
    const { documents } = tab.service;
    // Restores one task just when its note is being looked up, after emptying has begun. The
    // replacement serves one call, so the inner readQuery reaches the real service.
    vi.spyOn(documents, 'readQuery').mockImplementationOnce(async (query) => {
      await tab.run(tasks.setTrash([kept], false));
      return documents.readQuery(query);
    });
    expect(await tab.run(tasks.emptyTrash())).toBe(true);
    expect(tab.namesBelow(top)).toEqual(['kept']);
    // The task that was emptied loses its note too; the restored one keeps both.
    expect([await tab.readNotes(gone), await tab.readNotes(kept)]).toEqual([[], ['Long']]);
    expect(tab.task(draft).inTrash).toBe(true);
  });
});

describe('settings', () => {
  const ids = (...list: string[]) => list.map((id) => ({ id }));

  // Each row holds commands and the settings they must leave. The commands are built by a function
  // because the task's id exists only once beforeEach has run. Of two zones the first is taken; a
  // time map assigned twice is listed once; removing the last map also clears the operation.
  test.each<[string, (id: string) => ReturnType<typeof tasks.convertToSection>[], object]>([
    ['a zone', (id) => [tasks.assignBudgetToNode(id, ids('y', 'z'))], { budgetZoneId: 'y' }],
    [
      'time maps',
      (id) => [tasks.assignTimeMapToNode(id, ids('m')), tasks.assignTimeMapToNode(id, ids('m', 'n'))],
      { timeMapIds: ['m', 'n'], timeMapOperation: 'OR' },
    ],
    [
      'no time maps',
      (id) => [tasks.assignTimeMapToNode(id, ids('m')), tasks.unAssignTimeMapFromNode(id, 'm')],
      { timeMapIds: [], timeMapOperation: null },
    ],
    ['their operation', (id) => [tasks.toggleTimeMapOperation(id, null)], { timeMapOperation: 'AND' }],
    [
      'the default postponing',
      (id) => [tasks.updateTaskAutoPostpone(id, 'ENABLE'), tasks.updateTaskAutoPostpone(id, null)],
      { autoPostponeMissed: null, autoPostponeUnscheduled: null },
    ],
    [
      'several, one beside the other',
      (id) => [
        tasks.toggleDontSchedule(id),
        tasks.updateTaskMbl(id, 30),
        tasks.updateTaskTimeBlocked(id, false),
      ],
      { dontSchedule: true, mbl: 30, timeBlocked: false },
    ],
  ])('sets %s', async (_name, getCommands, zentConfig) => {
    // The commands run one after another, since later ones build on what earlier ones have stored.
    for (const command of getCommands(top)) expect(await tab.run(command)).toBe(true);
    expect(tab.task(top)).toMatchObject({ zentConfig });
  });

  test('only a tag that is new to the task brings its settings', async () => {
    await tab.put({ 'tags/quick': { name: 'Quick', duration: 15 } });
    await tab.run(tasks.updateAssigneeTags(top, ids('quick')));
    expect(tab.task(top)).toMatchObject({ tagIds: ['quick'], duration: { remainingTime: 15 } });
    await tab.run(tasks.updateTaskWithSubTree(top, {}, { duration: 50 }));
    // 'quick' was there before, so its 15 minutes do not overwrite the 50 set by hand; only
    // 'plain' is new, and it brings no duration.
    await tab.run(tasks.updateAssigneeTags(top, ids('plain', 'quick')));
    expect(tab.task(top)).toMatchObject({ tagIds: ['plain', 'quick'], duration: { remainingTime: 50 } });
    // Leaving out the list removes all tags.
    await tab.run(tasks.updateAssigneeTags(top));
    expect(tab.task(top).tagIds).toEqual([]);
  });

  test('only the switch to a sequence asks the server, and a circle that it finds is told', async () => {
    const send = vi.spyOn(tab.service.server, 'send');
    // Answers with a circle of two tasks, so the test does not depend on what a server finds.
    send.mockImplementation(async () => ({ status: 200, data: { cycles: [['a', 'b']] } }));
    await tab.run(tasks.updateTaskSequential(top, 'SEQUENTIAL'));
    await tab.run(tasks.updateTaskSequential(top, 'OAAT'));
    send.mockRestore();
    // Two changes but one request: going on to OAAT asks nothing.
    expect(tab.getRequests('/data/validate/tasks')).toHaveLength(1);
    expect(tab.takeReports()).toEqual([`LOGICAL_ERROR: ${ServiceMessages.errorForCycles}`]);
    expect(tab.getState().taskReducer.cycles).toEqual([['a', 'b']]);
  });
});

describe('notes and details', () => {
  test('a task keeps one note, and its blocks show the short one', async () => {
    // 'lost' is the id of no stored note, as if the caller held an outdated one; the task id
    // decides where the note belongs.
    const save = (note: string) =>
      tab.run(tasks.addOrUpdateTaskDetail('lost', { note }, top, note.toLowerCase()));
    await save('One');
    await tab.put({
      'taskDetails/old': { taskId: top, note: 'Old', updatedAt: 1 },
      'events/block': {
        type: 'DYNAMIC',
        taskId: top,
        start: `${today}T10:00:00`,
        end: `${today}T11:00:00`,
      },
    });
    // Saving the same text again leaves the second note alone; only a changed text reduces them to
    // one.
    await save('One');
    expect(await tab.readNotes(top)).toHaveLength(2);
    await save('Two');
    // The long text goes into the note, while the short one reaches the task and its block in the
    // calendar.
    expect([await tab.readNotes(top), tab.task(top).shortNote, tab.event('block')?.note]).toEqual([
      ['Two'],
      'two',
      'two',
    ]);
  });

  test('whoever saves a note for a task that is gone is told so', async () => {
    // Nothing may be written for the missing task, or the note would be left without an owner.
    expect(await tab.run(tasks.addOrUpdateTaskDetail(null, { note: 'Late' }, 'gone', 'Late'))).toBe(false);
    expect(await tab.readNotes('gone')).toEqual([]);
    expect(tab.takeReports()).toEqual([`LOGICAL_ERROR: ${ServiceMessages.errorItemIsGone}`]);
  });

  test('a captured task gets the digest of its note', async () => {
    const id = await tab.add({ name: 'a', captureType: 'ASANA' }, top);
    await tab.run(tasks.addOrUpdateTaskDetail(null, { note: 'abc', taskId: id }, id, 'abc'));
    // A fixed value for the note 'abc', so a change in how the digest is made fails here.
    expect(tab.task(id).noteDigest).toBe('ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad');
  });

  test('only the task whose detail is open closes it', () => {
    const getOpenId = () => tab.getState().taskReducer.taskPropsForDetailSnippet.id;
    tab.dispatch(tasks.openTaskDetail(top));
    // A close that names another task is ignored, so a late one cannot shut the detail opened
    // since.
    tab.dispatch(tasks.closeTaskDetail('other'));
    expect(getOpenId()).toBe(top);
    tab.dispatch(tasks.closeTaskDetail(top));
    expect(getOpenId()).toBeUndefined();
  });
});

test('an arrow only notes that a row is open; "Expand all" builds the tree, and a search has a map of its own', async () => {
  const child = await tab.add('Rhubarb', top);
  await tab.add('Leaf', child);
  tab.dispatch(updateBreadCrumbsStack(tab.rootId));
  const getTrees = () => tab.getState().taskTreeReducer.trees;
  // Kept for a comparison by identity: a plain toggle must leave the very same trees in the state.
  const trees = getTrees();
  tab.dispatch(toggleExpandCollapse([{ id: top }], 'ADD'));
  expect(getTrees()).toBe(trees);
  // The third argument has the tree rebuilt at once. Rhubarb is open in it because it has a child,
  // Leaf.
  tab.dispatch(toggleExpandCollapse([{ id: top }], 'ADD', true));
  expect(getTrees()?.[0]?.items[child]?.isExpanded).toBe(true);

  tab.dispatch(search('Rhubarb', 'ALL_TASKS'));
  tab.dispatch(toggleExpandCollapse([{ id: top }], 'REMOVE', true));
  expect(getTrees()?.[0]?.items[top]?.isExpanded).toBe(false);
  // Closing the row during the search changes the search's own map only; the outline still has it
  // open from before.
  expect([getSearchExpanded(tab.getState())[top], getExpanded(tab.getState())[top]]).toEqual([
    undefined,
    top,
  ]);
});
