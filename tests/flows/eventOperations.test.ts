/*
 * Runs the operations on calendar events and the rescheduling against one shared tab, and checks
 * the events, tasks and plans that result. Most tests write blocks directly with putEvents, tied
 * to a task and its plan from addPlanned, then perform an operation and read the outcome from the
 * tab. Documents and the open view carry over from test to test, so each test uses its own tasks
 * and loads the view it needs; the reports are emptied in between.
 */
import { type CommandTab, plannedToday, startCommandTab, today } from '@tests/support/commands';
import { refuse } from '@tests/support/server';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import type { CalendarEvent } from '@/core/documents';
import { getLastFilter } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ServiceMessages } from '@/model/changes/messages';
import * as events from '@/operations/events';
import { deletePlan } from '@/operations/plans';
import { reschedule } from '@/operations/schedule';
import { getNextSevenDaysData, getTodayData, loadFilter, updateBreadCrumbsStack } from '@/operations/views';

let tab: CommandTab;
beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  tab = await startCommandTab();
});
beforeEach(() => {
  tab.takeReports();
});

/**
 * The texts and the timestamps of a block must agree, so both come from the same strings. Without
 * a zone, Date.parse reads them as local time.
 */
const at = (from: string, to: string) => {
  const [start, end] = [`${today}T${from}:00`, `${today}T${to}:00`];
  return { start, end, startTimeStamp: Date.parse(start), endTimeStamp: Date.parse(end) };
};

const putEvents = (byId: Readonly<Record<string, Partial<CalendarEvent>>>) =>
  tab.put(Object.fromEntries(Object.entries(byId).map(([id, event]) => [`events/${id}`, event])));

/**
 * Returns the fields that tie a block to the new task and its first plan, ready to be spread into
 * an event. The duration is in minutes.
 */
async function addPlanned(duration: number) {
  const taskId = await tab.add('Work', tab.rootId, { ...plannedToday, duration });
  return { type: 'DYNAMIC', taskId, planId: tab.plansOf(taskId)[0]?.id } as const;
}

describe('events', () => {
  test('a new event is a fixed one, and under a task the block of a new subtask', async () => {
    const parent = await tab.add('Trip');
    const event = { name: 'Flight', type: 'DYNAMIC', parent, ...at('10:00', '11:00') } as const;
    // Both events ask for the type DYNAMIC and name a parent, but the second argument decides. An
    // unknown task there gives a BLOCKED event without a parent; Trip gives a subtask whose fixed
    // plan starts with the event.
    await tab.run(events.createEvent({ ...event, id: 'alone' }, 'unknown'));
    await tab.run(events.createEvent({ ...event, id: 'filed' }, parent));
    expect(tab.event('alone')).toMatchObject({ type: 'BLOCKED', parent: null, userId: tab.uid });
    expect(tab.event('filed')).toMatchObject({ type: 'DYNAMIC', parent, parentName: 'Trip' });
    expect(tab.plansOf(tab.event('filed')?.taskId ?? '')).toMatchObject([
      { type: 'FIXED', start: event.start },
    ]);
  });

  test('a linked event keeps its task under the same parent, loaded or not, and loses it without one', async () => {
    const taskId = await tab.add('Mirror');
    await putEvents({ linked: { type: 'IMPORTED', taskId, parent: 'longGone', ...at('10:00', '11:00') } });
    // The parent is not among the loaded tasks, but it is the one the event already has, so the
    // link to the task must survive.
    await tab.run(events.updateEvent('linked', { name: 'New', parent: 'longGone' }, 'longGone'));
    expect([tab.event('linked'), tab.task(taskId).inTrash]).toMatchObject([
      { name: 'New', taskId },
      undefined,
    ]);
    // Without a parent the link is cut: the event stays, and the task that it mirrored goes to the
    // trash.
    await tab.run(events.updateEvent('linked', { name: 'Free' }));
    expect([tab.event('linked'), tab.task(taskId).inTrash]).toMatchObject([
      { taskId: null, parent: null },
      true,
    ]);
  });

  test('a bundle takes its members along, and its list outlasts deliveries', async () => {
    const member = { ...(await addPlanned(60)), bundleId: 'b', duration: 15 };
    await putEvents({
      bundle: { type: 'BUNDLE', bundleId: 'b', ...at('12:00', '12:30') },
      first: { ...member, startOffset: 0, ...at('12:00', '12:15') },
      second: { ...member, startOffset: 15, ...at('12:15', '12:30') },
    });
    tab.dispatch(loadFilter('MOBILE_CALENDAR'));
    // There is no bundle data until the members of a bundle have been asked for.
    expect(tab.dispatch(events.getBundleData())).toBeNull();
    tab.dispatch(events.getBundleMembers('bundle'));
    // The bundle moves from 12:00 to 13:00. Its members follow by their offsets of 0 and 15
    // minutes, to 13:00 and 13:15, without being named here.
    await tab.run(events.updateEvent('bundle', at('13:00', '13:30')));
    expect(tab.dispatch(events.getBundleData())).toMatchObject([
      { eventDuration: 30, events: [{ start: `${today}T13:00:00` }, { start: `${today}T13:15:00` }] },
    ]);
  });

  test('blocks that are completed together add up, and so do those that are taken back', async () => {
    const work = await addPlanned(90);
    await putEvents({ a: { ...work, ...at('14:00', '14:20') }, b: { ...work, ...at('15:00', '15:40') } });
    // The answer comes at once, not as a promise. Blocks a and b last 20 and 40 minutes, so 60 of
    // the 90 are completed and 30 remain; counting the repeated a twice would give 80 and 10. The
    // unknown id is passed over.
    expect(tab.dispatch(events.completeEvents(['a', 'b', 'a', 'unknown'], true))).toBe(true);
    await tab.put();
    expect(tab.task(work.taskId).duration).toEqual({ remainingTime: 30, completedTime: 60 });
    expect(await tab.run(events.completeEvents(['b', 'a'], false))).toBe(true);
    expect(tab.task(work.taskId).duration).toEqual({ remainingTime: 90, completedTime: 0 });
  });

  test('a block that is taken back goes when nothing is planned any more', async () => {
    const work = await addPlanned(90);
    await putEvents({ done: { ...work, ...at('14:00', '14:20') } });
    await tab.run(events.completeEvent('done', true));
    // The completed block outlives its plan as a record of work done. Once it is taken back there
    // is no plan to hold it, so it goes to the trash and its 20 minutes return to the remaining
    // time, 70 + 20 = 90.
    await tab.run(deletePlan(work.planId, work.taskId));
    expect(tab.event('done')?.inTrash).toBeFalsy();
    await tab.run(events.completeEvent('done', false));
    expect(tab.event('done')?.inTrash).toBe(true);
    expect(tab.task(work.taskId).duration).toEqual({ remainingTime: 90, completedTime: 0 });
  });

  test("a session's block is deleted at once, and a plan's waits for the user's choice", async () => {
    const work = { ...(await addPlanned(30)), ...at('16:00', '16:30') };
    // The two blocks differ in their sessionId alone: empty for the plan's block, with a start for
    // the session's.
    await putEvents({
      ofPlan: { ...work, sessionId: {} },
      ofSession: { ...work, sessionId: { start: today } },
    });
    expect(await tab.run(events.unPlanRelatedTask('ofSession'))).toBe(false);
    expect(tab.takeReports()).toEqual([
      `LOGICAL_ERROR: ${ServiceMessages.errorRemoveRecurringPlanFromEvent}`,
    ]);
    const ask = (id: string) => tab.run(events.needToDeleteTaskOrUnPlanForDynamicEvent(tab.event(id)));
    // true means that the user still has to choose, and the block is left alone. false means that
    // nothing is left to ask, as the session's block is in the trash already.
    expect([await ask('ofPlan'), await ask('ofSession')]).toEqual([true, false]);
    expect([tab.event('ofPlan')?.inTrash, tab.event('ofSession')?.inTrash]).toEqual([undefined, true]);
    expect(await tab.run(events.unPlanRelatedTask('ofPlan'))).toBe(true);
    expect(tab.plansOf(work.taskId)).toEqual([]);
  });
});

test('only the week has day headers, and a task that was just added is in focus when its row first shows', async () => {
  const work = await addPlanned(30);
  tab.dispatch(loadFilter('NEXT_7_DAYS'));
  // Reduces the rows to the dates of their day headers; other rows become empty arrays, which
  // flatMap drops.
  const getDays = (rows: ReturnType<ReturnType<typeof getTodayData>>) =>
    rows.flatMap(({ isSection, sectionType, date }) => (isSection && sectionType === 'DAY' ? date : []));
  await putEvents({ late: { ...work, taskId: 'late', ...at('18:00', '18:30') } });
  // Maps the task to the row that is to get the focus. The task itself does not exist yet, so
  // building the lists below must not use up the entry.
  ShareCodeValues.lastAddedInAgenda = { late: 'row' };
  expect(getDays(tab.dispatch(getTodayData()))).toEqual([]);
  expect(getDays(tab.dispatch(getNextSevenDaysData()))).toEqual(
    [10, 11, 12, 13, 14, 15, 16].map((day) => `2026-06-${day}`),
  );

  await tab.put({ 'tasks/late': { ...tab.task(work.taskId), id: 'late', zentConfig: {} } });
  const getFocused = () => tab.dispatch(getTodayData()).flatMap(({ focused, id }) => (focused ? id : []));
  // The first call that shows the row puts it in focus and uses up the entry, so the second call
  // finds none.
  expect([getFocused(), getFocused()]).toEqual([['row'], []]);
});

describe('Update Schedule', () => {
  // Also checks on each call that the spinner shows exactly as long as the run lasts.
  const isRunning = () => {
    const { schedulingInProgress, showFullPageSpinner } = tab.getState().applicationReducer;
    expect(showFullPageSpinner).toBe(schedulingInProgress);
    return schedulingInProgress;
  };

  test('brings the blocks into Today', async () => {
    const { taskId } = await addPlanned(30);
    tab.dispatch(loadFilter('TODAY'));
    await tab.run(reschedule());
    expect(tab.dispatch(getTodayData())).toContainEqual(
      expect.objectContaining({ sectionType: 'DAY', task: tab.task(taskId) }),
    );
    expect(tab.takeReports()).toEqual([]);
  });

  test('a refusal ends the run and is told', async () => {
    const send = vi.spyOn(tab.service.server, 'send').mockImplementation(refuse(409, {}));
    await tab.run(reschedule());
    // Restored before the checks, so that a failing one does not leave later tests with a server
    // that refuses.
    send.mockRestore();
    expect(isRunning()).toBe(false);
    expect(tab.takeReports()).toEqual([
      'FATAL_ERROR: Scheduling is currently in progress. Please try again after a minute.',
    ]);
  });

  // The run ends 1250 ms after the last delivery, seen in steps of 250 ms: 3000 + 1250 = 4250. If
  // data keeps arriving, it ends at 30,000 ms regardless.
  test.each([
    { lastDelivery: 0, end: 1250 },
    { lastDelivery: 3000, end: 4250 },
    { lastDelivery: 60_000, end: 30_000 },
  ])('with data arriving for $lastDelivery ms, it ends after $end ms, in the view of then', async (run) => {
    const now = Date.now();
    vi.useRealTimers();
    // The fake clock is installed anew so that it drives setTimeout too. It continues from the
    // time read before the switch, so the tab's date does not jump.
    vi.useFakeTimers({ toFake: ['Date', 'setTimeout'], now });
    const send = vi.spyOn(tab.service.server, 'send').mockResolvedValue({ status: 200, data: {} });
    tab.dispatch(loadFilter('TODAY'));
    tab.dispatch(reschedule());
    // Lets the mocked answer of the server come through before the view changes.
    await vi.advanceTimersByTimeAsync(0);
    // The user moves on to the tree during the run. The final check expects TREE, so the end of
    // the run must not lead back to Today.
    tab.dispatch(updateBreadCrumbsStack(tab.rootId));
    while (isRunning()) {
      // Plays the part of arriving data by renewing the timestamp in each step until lastDelivery
      // has passed.
      if (Date.now() - now <= run.lastDelivery) ShareCodeValues.lastUpdateTimestampInData = Date.now();
      await vi.advanceTimersByTimeAsync(250);
    }
    send.mockRestore();
    expect([Date.now() - now, getLastFilter(tab.getState())]).toEqual([run.end, 'TREE']);
  });
});
