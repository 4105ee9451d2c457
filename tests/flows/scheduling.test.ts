import { startTestTab, type TestTab } from '@tests/support/tab';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ONE_DAY } from '@/core/dates';
import { getFilteredEvents, getSuggestionCount, getUser } from '@/core/selectors';
import { ServiceMessages } from '@/model/changes/messages';
import { addDependency } from '@/model/tasks/dependencies';
import { completeEvent } from '@/operations/events';
import { getPlanSummary, setPlan, updateDuration } from '@/operations/plans';
import { reschedule } from '@/operations/schedule';
import {
  addOrUpdateTaskDetail,
  addTasks,
  assignTimeMapToNode,
  checkForCycles,
  setTrash,
} from '@/operations/tasks';
import { loadFilter } from '@/operations/views';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import { getAllEvents } from '@/queries/events';
import { isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

const today = '2026-06-15';
let tab: TestTab;

beforeEach(async () => {
  // A Monday morning. The clock has to run on: a run ends when no data has come for a second.
  vi.useFakeTimers({ now: new Date(`${today}T08:50:00`), toFake: ['Date'], shouldAdvanceTime: true });
  tab = await startTestTab();
});
afterEach(() => void vi.useRealTimers());

const getTask = (id: string) => find(id, tab.store.getState());

/** In the inbox, to be done today. */
async function addPlanned(name: string, minutes: number): Promise<string> {
  const { dispatch } = tab.store;
  const [id = ''] = dispatch(addTasks([{ name }], getTask(`${tab.uid}Inbox`)));
  await vi.waitUntil(() => getTask(id));
  dispatch(setPlan(id, null, 'HAS_DATED_PLAN', today, today));
  await vi.waitUntil(() => getTask(id)?.zentConfig?.plans?.length);
  dispatch(updateDuration(id, null, minutes));
  await vi.waitUntil(() => getTask(id)?.duration?.remainingTime === minutes);
  return id;
}

test('a newcomer finds three tasks in free time, with a reason for the one that does not fit', async () => {
  const { dispatch, getState } = tab.store;
  const letter = await addPlanned('Write the letter', 45);
  const shopping = await addPlanned('Go shopping', 90);
  const hike = await addPlanned('Hike', 240);
  dispatch(assignTimeMapToNode(hike, [{ id: `${tab.uid}Weekends` }]));
  dispatch(loadFilter('TODAY'));
  expect(dispatch(getPlanSummary(letter))).toMatchObject({ type: 'New-Waiting for Update Schedule' });

  await dispatch(reschedule());

  const listed = getFilteredEvents(getState()).flatMap((row) =>
    'name' in row ? `${row.start} ${row.name}` : [],
  );
  expect(listed.sort()).toEqual([
    `${today} Hike`,
    `${today}T09:00:00 Write the letter`,
    `${today}T09:45:00 Go shopping`,
  ]);
  expect(dispatch(getPlanSummary(letter))).toMatchObject({ type: 'Scheduled for', isValid: true });
  expect(dispatch(getPlanSummary(hike))).toMatchObject({
    hot: 'Unscheduled',
    reason: ServiceMessages.infoUnscheduledForUnAvailableSpaceInTimeFrame,
  });
  expect(getSuggestionCount(getState())).toBe(1);

  dispatch(completeEvent(getAllEvents(getState()).find(({ taskId }) => taskId === shopping)?.id, true));
  await vi.waitUntil(() => isCompleteTask(getTask(shopping)));
  expect(tab.reports).toEqual([]);
}, 20_000);

test('"Update Schedule" clears out the old trash and a draft that was left, while it schedules', async () => {
  const { dispatch } = tab.store;
  const { documents } = tab.service;
  const [parent, old] = [await addPlanned('Paint', 30), await addPlanned('Sand', 30)];
  await dispatch(addOrUpdateTaskDetail(null, { note: 'Long ago' }, old, 'Long ago'));
  dispatch(setTrash([old], true));
  const [draft = ''] = dispatch(addTasks([{ name: '', inTrash: true }], getTask(parent)));
  await documents
    .batch()
    .update(`tasks/${old}`, { trashedAt: Date.now() - 15 * ONE_DAY })
    .update(`tasks/${draft}`, { createdAt: timestampFromMillis(Date.now() - 2 * ONE_DAY), trashedAt: null })
    .commit();
  await vi.waitUntil(() => getTask(draft) && getTask(parent)?.isParent);

  await dispatch(reschedule());

  expect([getTask(old), getTask(draft)]).toEqual([undefined, undefined]);
  expect(getTask(parent)).toMatchObject({ isParent: false, schedulingOutcome: { status: 'SCHEDULED' } });
  expect(tab.reports).toEqual([]);
}, 20_000);

test('a dependency that closes a cycle is disabled before its write was even confirmed', async () => {
  const { dispatch, getState } = tab.store;
  const [a, b] = [await addPlanned('Paint', 30), await addPlanned('Sand', 30)];
  const depend = (taskId: string, otherTaskId: string) => {
    void tab.write(addDependency(getState(), tab.service.documents, taskId, { otherTaskId }));
    return dispatch(checkForCycles('test', taskId));
  };
  await depend(a, b);
  expect(tab.reports).toEqual([]);

  await depend(b, a);
  expect(tab.reports).toMatchObject([{ error: { message: ServiceMessages.errorForCycles } }]);
  expect(getState().taskReducer.cycles).toEqual([[b, a]]);
  expect([a, b].map((id) => getTask(id)?.dependencies?.[0]?.disabled)).toEqual([false, true]);
});

test('a run follows the device into another time zone', async () => {
  const id = await addPlanned('Write the letter', 45);
  const { resolvedOptions } = Intl.DateTimeFormat.prototype;
  const inTokyo = vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockImplementation(function (
    this: Intl.DateTimeFormat,
  ) {
    return { ...resolvedOptions.call(this), timeZone: 'Asia/Tokyo' };
  });

  await tab.store.dispatch(reschedule());
  inTokyo.mockRestore();

  expect(getTask(id)?.schedulingOutcome?.firstEventStartTime).toBe(`${today}T16:00:00`);
  expect(getUser(tab.store.getState())?.calendarSettings?.timezone).toBe('Asia/Tokyo');
  expect(tab.reports).toEqual([]);
}, 20_000);

test('odd documents do not break a run', async () => {
  const { documents } = tab.service;
  const id = await addPlanned('Write the letter', 45);
  const odd = { userId: tab.uid, completed: false };
  await documents
    .batch()
    .set('tasks/odd', { ...odd, parent: 'odd', dependencies: 'none', recurrenceInfo: { exceptions: [null] } })
    .set('plans/odd', { ...odd, taskId: 'odd', start: 7, end: 'soon', recurrencePattern: { rule: 'often' } })
    .set('events/odd', { ...odd, type: 'BLOCKED', start: today, end: 12 })
    .set('timemaps/odd', { ...odd, templates: { mon: 1 } })
    .commit();

  await tab.store.dispatch(reschedule());

  expect(getTask(id)?.schedulingOutcome?.firstEventStartTime).toBe(`${today}T09:00:00`);
  expect(tab.reports).toEqual([]);
}, 20_000);
