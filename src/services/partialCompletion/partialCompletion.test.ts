/*
 * Runs partial completion from opening a task to the changes that are saved. A test builds a
 * state, opens the task, passes the data through the edit functions and saves it against a fresh
 * set of test documents. The cases go from a task without plans over single, several and inherited
 * plans to one session of a series. The clock stands still at 15:00 on 5 March 2025, which decides
 * what counts as past and lets time stamps be compared exactly.
 */
import { createTestDocuments } from '@tests/support/documents';
import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import type { StoredDocuments } from '@/core/store/state';
import { withChanges } from '@/queries/index/workingState';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import {
  addNewEvent,
  checkPartialEventValidation,
  deletePartialEvent,
  showConfirmCompletePopup,
  updateManuallyRemainingTime,
  updatePartialEvent,
} from './edit';
import { prepareDataForPartialComplete } from './prepare';
import { savePartialObject } from './save';
import type { PartialCompleteData } from './types';

// A date and time without a zone is read as local time, here as in the events below, so the tests
// don't depend on the zone they run in.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-05T15:00:00') }));
afterEach(() => void vi.useRealTimers());

type Lists = { readonly [Key in keyof StoredDocuments]?: readonly StoredDocuments[Key][] };

/**
 * The 60 minutes are what a task or plan without a duration starts with, and many of the expected
 * numbers rest on them.
 */
function loadedWith(lists: Lists) {
  const state = stateWith(lists);
  const user = { id: 'u', schedulingPrefs: { defaultTaskDuration: 60 } };
  return { ...state, authReducer: { ...state.authReducer, user } };
}

/**
 * Takes the same arguments as the function it wraps, and throws instead of returning nothing, so
 * that the tests needn't check for missing data.
 */
function open(...[state, ...rest]: Parameters<typeof prepareDataForPartialComplete>): PartialCompleteData {
  const data = prepareDataForPartialComplete(state, ...rest);
  if (!data) throw new Error('The task is not loaded.');
  return data;
}

/**
 * The defaults give an open block of task t on the day of the fake clock. The fields come last and
 * can override each of them.
 */
const eventAt = (
  id: string,
  from: string,
  to: string,
  fields: Partial<CalendarEvent> = {},
): CalendarEvent => ({
  id,
  type: 'DYNAMIC',
  taskId: 't',
  start: `2025-03-05T${from}:00`,
  end: `2025-03-05T${to}:00`,
  ...fields,
});
const at = (time: string) => `2025-03-05T${time}:00`;
const taskWith = (fields: Partial<Task> = {}): Task => ({
  id: 't',
  name: 'Write',
  userId: 'u',
  ancestors: [],
  ...fields,
});
/**
 * Plans are named by position, p0, p1 and so on, and linked both ways: each names the task, and
 * the task lists their ids.
 */
const planned = (...plans: Partial<Plan>[]) => {
  const all = plans.map((plan, index): Plan => ({ id: `p${index}`, taskId: 't', type: 'DYNAMIC', ...plan }));
  return { tasks: [taskWith({ zentConfig: { plans: all.map(({ id }) => id) } })], plans: all };
};

describe('a task without plans', () => {
  const state = loadedWith({ tasks: [taskWith({ duration: { remainingTime: 120 } })] });

  test('started from an event that is to be completed loses its minutes', () => {
    const event = eventAt('e', '09:00', '09:30');
    // The event is taken in on opening, so 120 minutes are already down to 90 and the data counts
    // as updated before the user has done anything.
    const data = open(state, 't', null, event);
    expect(data).toMatchObject({
      planStatus: 'WITHOUT_PLAN',
      duration: { remainingTime: 90, isDefault: false },
      events: [event],
      totalCompletedTime: 30,
      updated: true,
    });
    const result = savePartialObject(state, createTestDocuments(), data);
    // A stored event gets just the fields that completing it changes, not a whole copy.
    expect(result.events?.e?.changes).toEqual({ completed: true, completedAt: Date.now(), doneMinutes: 30 });
    expect(result.tasks?.t?.changes).toEqual({ duration: { remainingTime: 90, completedTime: 30 } });

    // An all-day event isn't counted as work: the 120 minutes stay, no block is listed, and saving
    // untouched data yields empty change sets.
    const ofDay = open(state, 't', null, { ...event, allDay: true });
    expect(ofDay).toMatchObject({ duration: { remainingTime: 120 }, events: [] });
    expect(savePartialObject(state, createTestDocuments(), ofDay)).toEqual({
      tasks: {},
      plans: {},
      events: {},
    });
  });

  test('follows the blocks that are entered, moved and taken out', () => {
    const done = eventAt('done', '08:00', '08:30', { completed: true });
    const loaded = loadedWith({ tasks: [taskWith()], events: [done] });
    const steps: PartialCompleteData[] = [open(loaded, 't')];
    // Each step works on the result of the one before, and all results are kept so that the whole
    // course can be compared at the end.
    const doNext = (step: (data: PartialCompleteData) => PartialCompleteData) =>
      void steps.push(step(steps.at(-1) ?? open(loaded, 't')));
    // The id is random, so it has to be looked up when a step runs. The block is still found after
    // it has been moved because isNew survives the update.
    const idOfNew = () => steps.at(-1)?.events.find(({ isNew }) => isNew)?.id ?? '';
    doNext((data) => addNewEvent(at('10:00'), at('10:45'), data));
    doNext((data) => updatePartialEvent(idOfNew(), at('10:00'), at('11:30'), data));
    doNext((data) => updatePartialEvent('done', at('08:00'), at('08:45'), data));
    doNext((data) => deletePartialEvent(idOfNew(), data));
    doNext((data) => deletePartialEvent('done', data));
    doNext((data) => deletePartialEvent('done', data));
    const numbers = steps.map(({ duration, totalCompletedTime }) => [
      duration?.remainingTime,
      totalCompletedTime,
    ]);
    // Pairs of minutes left and minutes worked. Adding 45 takes 60 down to 15. Stretching that
    // block to 90 can take no more than 60, yet its full length enters the total: 30 + 90 = 120.
    // Stretching the stored block to 45 finds nothing left to take. Removing the new block gives
    // back its 60, and removing the stored one the 30 it had counted for. The repeated removal
    // changes nothing.
    expect(numbers).toEqual([
      [60, 30],
      [15, 75],
      [0, 120],
      [0, 135],
      [60, 45],
      [90, 0],
      [90, 0],
    ]);
    // The remaining time is marked as a default until the first change, and isn't again even when
    // it returns to 60.
    expect(steps.map(({ duration }) => duration?.isDefault)).toEqual([
      true,
      false,
      false,
      false,
      false,
      false,
      false,
    ]);
  });

  test('gets new events with a place in the database, changed ones in theirs', () => {
    // Block b is never touched and must be missing from the saved changes, while a is deleted.
    const events = ['a', 'b'].map((id) => eventAt(id, '08:00', '08:30', { completed: true }));
    const hidden = eventAt('hidden', '07:00', '07:30', {
      completed: true,
      dontShowOnCalendar: true,
      bundleId: 'b',
    });
    const loaded = loadedWith({
      tasks: [taskWith({ shortNote: 'Draft', zentConfig: { budgetZoneId: 'z' } })],
      budgets: [{ id: 'z', color: { bg: '#111', sb: '#222', fg: '#333' } }],
      events: [...events, hidden],
    });
    let data = addNewEvent(at('10:00'), at('10:45'), open(loaded, 't'));
    data = addNewEvent(at('11:00'), at('11:10'), data);
    // Blocks are sorted by start, so the last one is the block just added at 11:00. Added and
    // removed before saving, it must leave no trace in the result.
    data = deletePartialEvent(data.events.at(-1)?.id ?? '', data);
    data = updatePartialEvent('hidden', at('07:00'), at('07:10'), data);
    data = deletePartialEvent('a', data);
    const result = savePartialObject(loaded, createTestDocuments(), data);
    // The random id gives way to new1 on saving. Sorting the lines keeps the check independent of
    // the order of the changes.
    expect(
      Object.entries(result.events ?? {})
        .map(([id, { method }]) => `${method} ${id}`)
        .sort(),
    ).toEqual(['ADD new1', 'DELETE a', 'UPDATE hidden']);
    const added = result.events?.new1?.changes;
    // The working fields isNew and action aren't stored, and zoneColor carries the colours of the
    // task's budget zone.
    expect(added).toEqual({
      name: 'Write',
      note: 'Draft',
      taskId: 't',
      userId: 'u',
      type: 'DYNAMIC',
      start: at('10:00'),
      end: at('10:45'),
      duration: 45,
      doneMinutes: 45,
      completed: true,
      completedAt: Date.now(),
      createdAt: expect.anything(),
      timeBlocked: false,
      budgetZoneId: 'z',
      zoneColor: { bg: '#111', sb: '#222', fg: '#333' },
    });
    // Moving a hidden event puts it back on the calendar and takes it out of its bundle.
    expect(result.events?.hidden?.changes).toMatchObject({
      end: at('07:10'),
      dontShowOnCalendar: false,
      bundleId: null,
    });
  });
});

// The clock shows 15:00, so work may end exactly then but not a minute later. No length at all and
// a missing start are refused too.
test.each([
  { start: at('10:00'), end: at('15:00'), isGood: true },
  { start: at('10:00'), end: at('15:01'), isGood: false },
  { start: at('10:00'), end: at('10:00'), isGood: false },
  { start: undefined, end: at('10:00'), isGood: false },
])('work from $start to $end is good: $isGood', ({ start, end, isGood }) => {
  expect(checkPartialEventValidation(true, start, end)).toBe(isGood ? undefined : 'data integrity error.');
});

test('a refused change says so until the next one succeeds', () => {
  const data = open(loadedWith({ tasks: [taskWith()] }), 't');
  const refused = addNewEvent(at('11:00'), at('10:00'), data);
  // Apart from the error the data is the same, so a refused entry costs the user nothing.
  expect(refused).toEqual({ ...data, error: 'data integrity error.' });
  expect(addNewEvent(at('10:00'), at('11:00'), refused).error).toBeUndefined();
});

describe('a planned task', () => {
  // With a single plan the new block carries its id, and the plan and the task both end up with 50
  // - 20 = 30 minutes left and 20 done.
  test('saves the work on its only plan there and on itself', () => {
    const state = loadedWith(planned({ duration: { remainingTime: 50 } }));
    const data = addNewEvent(at('10:00'), at('10:20'), open(state, 't'));
    expect(data.events).toMatchObject([{ planId: 'p0' }]);
    const duration = { remainingTime: 30, completedTime: 20 };
    const result = savePartialObject(state, createTestDocuments(), data);
    expect(result.plans?.p0?.changes).toEqual({ duration });
    expect(result.tasks?.t?.changes).toEqual({ duration });
  });

  test('with several plans saves what the user says of each, and their sum', () => {
    const state = loadedWith(planned({ duration: { remainingTime: 0 } }, {}, {}));
    // With three plans the 20 minutes are taken from none of them. Plan p0 has nothing left, and
    // the other two start with the default of 60.
    const entered = addNewEvent(at('10:00'), at('10:20'), open(state, 't'));
    const data = updateManuallyRemainingTime('p1', entered, 25);
    const result = savePartialObject(state, createTestDocuments(), data);
    // The 20 minutes done land on p0, p1 gets the 25 entered by hand, and p2 is unchanged and
    // therefore absent.
    expect(Object.entries(result.plans ?? {}).map(([id, { changes }]) => [id, changes])).toEqual([
      ['p0', { duration: { remainingTime: 0, completedTime: 20 } }],
      ['p1', { duration: { remainingTime: 25 } }],
    ]);
    // The task holds the sum of its plans: 0 + 25 + 60 = 85 minutes left.
    expect(result.tasks?.t?.changes).toEqual({ duration: { remainingTime: 85, completedTime: 20 } });
  });

  // The plan belongs to the parent, so it must not change. The half hour comes off the task's own
  // 40 minutes.
  test('that follows its parent keeps the work to itself', () => {
    const task = taskWith({ inheritedConfigs: { plans: ['p'] }, duration: { remainingTime: 40 } });
    const state = loadedWith({ tasks: [task], plans: [{ id: 'p', taskId: 'parent' }] });
    const data = addNewEvent(at('10:00'), at('10:30'), open(state, 't'));
    const result = savePartialObject(state, createTestDocuments(), data);
    expect(result.plans).toEqual({});
    expect(result.tasks?.t?.changes).toEqual({ duration: { remainingTime: 10, completedTime: 30 } });
  });

  test('is completed as a whole when the user says so', () => {
    const state = loadedWith({ ...planned({}), events: [eventAt('next', '16:00', '17:00')] });
    // One hour uses up the default of 60 minutes, which is what makes the question about
    // completing the whole appear.
    const data = addNewEvent(at('10:00'), at('11:00'), open(state, 't'));
    expect(showConfirmCompletePopup(data)).toBe(true);
    const result = savePartialObject(state, createTestDocuments(), { ...data, fullCompleted: true });
    // Applying the changes to the state checks what a reader would find afterwards: the task is
    // completed, its plan is gone and the open block at 16:00 is ticked off, while the block just
    // entered is still added.
    const after = withChanges(state, result);
    expect(find('t', after)).toMatchObject({
      duration: { remainingTime: 0, completedTime: 60 },
      zentConfig: { completed: true, plans: [] },
    });
    expect(findPlan('p0', after)).toBeUndefined();
    expect(result.events?.next?.changes.completed).toBe(true);
    expect(result.events?.new1).toMatchObject({ method: 'ADD', changes: { start: at('10:00') } });
  });
});

test('work on a session stays with the session, and can complete it', () => {
  const sessionId = { start: '2025-03-05' };
  // A skipped session that has to come through both ways of saving unchanged.
  const other = { sessionId: { start: '2025-03-04' }, status: 'SKIPPED' };
  const [series] = planned({ recurrencePattern: { rule: 'FREQ=DAILY', optionType: 'DAILY' } }).plans;
  const task = taskWith({
    zentConfig: { plans: ['p0'], recurringTask: true },
    duration: { remainingTime: 30 },
    recurrenceInfo: { exceptions: [{ sessionId, priority: 5 }, other] },
  });
  const state = loadedWith({
    tasks: [task],
    plans: series ? [series] : [],
    events: [
      eventAt('its', '16:00', '17:00', { sessionId }),
      eventAt('next', '16:00', '17:00', { sessionId: { start: '2025-03-06' } }),
    ],
  });
  const data = addNewEvent(at('10:00'), at('10:30'), open(state, 't', sessionId));
  expect(data).toMatchObject({ planStatus: 'RECURRING', session: { planStartDate: '2025-03-05' } });
  expect(data.events).toMatchObject([{ sessionId, sessionText: data.session?.sessionText }]);
  expect(showConfirmCompletePopup(data)).toBe(true);

  // The session had no time of its own and started from the task's 30 minutes, which isOfTask
  // records.
  const duration = { remainingTime: 0, completedTime: 30, isOfTask: true };
  const part = savePartialObject(state, createTestDocuments(), data);
  // The changes name the exceptions alone, so the task's own 30 minutes stay for the other
  // sessions. The changed exception moves to the end and keeps its priority.
  expect(part.tasks?.t?.changes).toEqual({
    recurrenceInfo: { exceptions: [other, { sessionId, priority: 5, duration }] },
  });
  const whole = savePartialObject(state, createTestDocuments(), { ...data, fullCompleted: true });
  expect(whole.tasks?.t?.changes.recurrenceInfo?.exceptions).toEqual([
    other,
    { sessionId, priority: 5, duration, status: 'COMPLETED', statusChangedAt: Date.now() + 1 },
  ]);
  // The block of 6 March is left out, since completing one session must not tick off work of the
  // next.
  expect(Object.keys(whole.events ?? {}).sort()).toEqual(['its', 'new1']);
});
