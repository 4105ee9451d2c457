import { createTestDocuments } from '@tests/support/documents';
import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Plan, SessionId, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { markComplete } from '@/model/tasks/completion';
import { indexOf } from '@/queries/index/sharedIndex';
import { withChanges } from '@/queries/index/workingState';
import { applyActionOnSelectedSessions } from '@/services/sessions/sessions';
import { applyCompletionOnEvent } from './completion';
import { deleteEvent, deleteSelected } from './deletion';

const now = new Date('2025-03-05T12:00:00').valueOf();
beforeEach(() => void vi.useFakeTimers({ now }));
afterEach(() => void vi.useRealTimers());

const documents = createTestDocuments();

const monday: SessionId = { start: '2025-03-10' };
const tuesday: SessionId = { start: '2025-03-11' };

const event = (id: string, start: string, end: string, fields: Partial<CalendarEvent>): CalendarEvent => ({
  id,
  type: 'DYNAMIC',
  start: `2025-03-05T${start}:00`,
  end: `2025-03-05T${end}:00`,
  ...fields,
});
const report = { taskId: 'report', planId: 'p' };
const gym = { taskId: 'gym', planId: 'daily' };
const bundle = { bundleId: 'b' };

const events = {
  half: event('half', '13:00', '13:30', report),
  whole: event('whole', '14:00', '15:00', report),
  marker: event('marker', '00:00', '00:00', { ...report, type: 'UNSCHEDULED', completed: false }),
  meeting: event('meeting', '14:00', '14:05', { taskId: 'report', planId: 'p', type: 'IMPORTED' }),
  own: event('own', '14:00', '15:00', { type: 'BLOCKED' }),
  gymHalf: event('gymHalf', '14:00', '14:30', { ...gym, sessionId: monday }),
  gymWhole: event('gymWhole', '16:00', '17:00', { ...gym, sessionId: monday }),
  gymMarker: event('gymMarker', '00:00', '00:00', { ...gym, sessionId: monday, type: 'UNSCHEDULED' }),
  bundle: event('bundle', '18:00', '21:00', { ...bundle, type: 'BUNDLE' }),
  monday: event('monday', '18:00', '19:00', { ...gym, ...bundle, sessionId: monday }),
  tuesday: event('tuesday', '19:00', '20:00', { ...gym, ...bundle, sessionId: tuesday }),
  first: event('first', '20:00', '20:15', { ...report, ...bundle }),
  second: event('second', '20:15', '20:30', { ...report, ...bundle }),
};
type EventName = keyof typeof events;

const hour = { remainingTime: 60, completedTime: 0 };
const tasks: Task[] = [
  { id: 'report', duration: hour, zentConfig: { plans: ['p'] } },
  { id: 'gym', duration: hour, zentConfig: { plans: ['daily'], recurringTask: true } },
];
const plans: Plan[] = [
  { id: 'p', taskId: 'report', type: 'DYNAMIC', duration: hour },
  { id: 'daily', taskId: 'gym', type: 'DYNAMIC', recurrencePattern: { rule: 'FREQ=DAILY' } },
];

const complete = (state: RootState, name: EventName, completed = true) => {
  const stored = indexOf(state).events.get(name) ?? events[name];
  const restoredPlans = new Map([['report', [{ ...plans[0], id: 'h', lastAction: 'COMPLETE' }]]]);
  return withChanges(state, applyCompletionOnEvent(state, documents, stored, { completed, restoredPlans }));
};

const write = (duration: Task['duration'] | null) =>
  `${duration?.remainingTime ?? 0} to do, ${duration?.completedTime ?? 0} done`;

/** What differs from the start: the tasks, the plan's and the sessions' states, and the events. */
function describeState(state: RootState): readonly string[] {
  const index = indexOf(state);
  const report = index.tasks.get('report');
  const sessions = index.tasks.get('gym')?.recurrenceInfo?.exceptions ?? [];
  const flags = Object.keys(events).flatMap((id) => {
    const { completed, inTrash } = index.events.get(id) ?? {};
    return inTrash ? `${id} deleted` : completed ? id : [];
  });
  return [
    report?.zentConfig?.completed ? 'completed' : write(report?.duration),
    ...index.plansOf('report').map(({ duration }) => `plan: ${write(duration)}`),
    ...sessions.map(
      ({ sessionId, status, duration }) =>
        `${sessionId?.start}: ${status ?? (duration ? write(duration) : 'open')}`,
    ),
    `events: ${flags.join(', ')}`,
  ];
}

const start = ['60 to do, 0 done', 'plan: 60 to do, 0 done'];
const allOfReport = 'half, whole, marker deleted, meeting, first, second';
const allOfMonday = 'gymHalf, gymWhole, gymMarker deleted, monday';

test.each<{
  readonly names: readonly EventName[];
  readonly completed: readonly string[];
  readonly takenBack?: readonly string[];
}>([
  { names: ['half'], completed: ['30 to do, 30 done', 'plan: 30 to do, 30 done', 'events: half'] },
  {
    names: ['half', 'half'],
    completed: ['30 to do, 30 done', 'plan: 30 to do, 30 done', 'events: half'],
  },
  {
    names: ['whole'],
    completed: ['completed', `events: ${allOfReport}`],
    takenBack: [...start, 'events: '],
  },
  {
    names: ['marker'],
    completed: ['completed', `events: ${allOfReport}`],
    takenBack: [...start, 'events: '],
  },
  { names: ['meeting'], completed: ['completed', `events: ${allOfReport}`] },
  { names: ['own'], completed: [...start, 'events: own'] },
  {
    names: ['gymHalf'],
    completed: [...start, '2025-03-10: 30 to do, 30 done', 'events: gymHalf'],
    takenBack: [...start, '2025-03-10: open', 'events: '],
  },
  {
    names: ['gymWhole'],
    completed: [...start, '2025-03-10: COMPLETED', `events: ${allOfMonday}`],
    takenBack: [...start, '2025-03-10: open', 'events: '],
  },
  {
    names: ['gymMarker'],
    completed: [...start, '2025-03-10: COMPLETED', `events: ${allOfMonday}`],
    takenBack: [...start, '2025-03-10: open', 'events: '],
  },
  {
    // One member was completed by itself before.
    names: ['first', 'bundle'],
    completed: [
      '30 to do, 30 done',
      'plan: 30 to do, 30 done',
      '2025-03-10: COMPLETED',
      '2025-03-11: COMPLETED',
      'events: gymHalf, gymWhole, gymMarker deleted, bundle, monday, tuesday, first, second',
    ],
    takenBack: [...start, '2025-03-10: open', '2025-03-11: open', 'events: '],
  },
])('$names completed, and taken back', ({ names, completed, takenBack = [...start, 'events: '] }) => {
  const state = names.reduce(
    (working, name) => complete(working, name),
    stateWith({ tasks, plans, events: Object.values(events) }),
  );
  expect(describeState(state)).toEqual(completed);
  expect(
    describeState([...names].reverse().reduce((working, name) => complete(working, name, false), state)),
  ).toEqual(takenBack);
});

test.each(['half', 'bundle'] as const)('taking back %s, which was never done, adds no work', (name) => {
  const state = stateWith({ tasks, plans, events: Object.values(events) });
  expect(describeState(complete(state, name, false))).toEqual([...start, 'events: ']);
});

test('a task that only its bundled plan is done for stays open', () => {
  const twoPlans = {
    ...tasks[0],
    id: 'report',
    zentConfig: { plans: ['p', 'q'] },
    duration: { remainingTime: 90 },
  };
  const small = { remainingTime: 30 };
  const state = stateWith({
    tasks: [twoPlans],
    plans: [
      { id: 'p', taskId: 'report', type: 'DYNAMIC', duration: small },
      { id: 'q', taskId: 'report', type: 'DYNAMIC', duration: hour },
    ],
    events: [events.bundle, events.first, events.second],
  });
  expect(describeState(complete(state, 'bundle'))).toEqual([
    '60 to do, 30 done',
    'plan: 0 to do, 30 done',
    'plan: 60 to do, 0 done',
    'events: bundle, first, second',
  ]);
});

test('deleting a fixed event takes its task along, and nothing waits for the event any more', () => {
  const linked = { ...events.own, taskId: 'report', dependents: ['gym'] };
  const gym: Task = { id: 'gym', dependencies: [{ entityId: 'own' }, { entityId: 'other' }] };
  const state = stateWith({ tasks: [{ id: 'report' }, gym], events: [linked, events.half] });
  const deletedBy = (event: CalendarEvent) => {
    const { tasks: byTask = {}, events: byEvent = {} } = deleteEvent(state, documents, event);
    return { tasks: byTask, events: Object.keys(byEvent) };
  };
  const { tasks: changed, events: deleted } = deletedBy(linked);
  expect(deleted).toEqual(['own']);
  expect(changed.report?.changes).toMatchObject({ inTrash: true });
  expect(changed.gym?.changes).toEqual({ dependencies: [{ entityId: 'other' }] });
  expect(deletedBy(events.half)).toEqual({ tasks: {}, events: ['half'] });
});

test.each<{ steps: string; work: Partial<CalendarEvent>; left: string }>([
  { steps: 'A B -bundle', work: report, left: '60 to do, 0 done' },
  { steps: 'bundle -bundle', work: report, left: '60 to do, 0 done' },
  { steps: 'A B -B', work: report, left: '40 to do, 20 done' },
  { steps: 'tick -B', work: report, left: '60 to do, 0 done' },
  { steps: 'A B -A', work: report, left: '20 to do, 40 done' },
  { steps: 'tick -A -B', work: report, left: '60 to do, 0 done' },
  { steps: 'A B -B A', work: { ...gym, sessionId: monday }, left: '40 to do, 20 done' },
  // Whether a block is deleted before the other one is done or after it, the session ends as that one.
  { steps: 'A delete-B', work: { ...gym, sessionId: monday }, left: 'COMPLETED' },
  { steps: 'A delete-B -A', work: { ...gym, sessionId: monday }, left: '20 to do, 0 done' },
  { steps: 'delete-B A -A', work: { ...gym, sessionId: monday }, left: '20 to do, 0 done' },
  // Earlier versions ended a session without regard to what was done of it.
  { steps: 'A DELETED -A', work: { ...gym, sessionId: monday }, left: '20 to do, 0 done' },
])('blocks of 20 and 40 minutes that are over: $steps leaves $left', ({ steps, work, left }) => {
  const blocks = [
    event('A', '09:00', '09:20', { ...work, ...bundle }),
    event('B', '09:20', '10:00', { ...work, ...bundle }),
  ];
  const restoredPlans = new Map([['report', [{ ...plans[0], id: 'h', lastAction: 'COMPLETE' }]]]);
  let state = stateWith({ tasks, plans, events: [...blocks, events.bundle] });
  for (const step of steps.split(' ')) {
    const block = indexOf(state).events.get(step.replace(/.*-/, ''));
    if (step.startsWith('delete')) {
      // Pressed twice.
      for (let press = 0; press < 2; press++)
        state = withChanges(state, deleteEvent(state, documents, block));
      continue;
    }
    if (step === 'DELETED') {
      const change = { planId: 'daily', sessionIds: [monday], status: step, action: 'TRASH' } as const;
      state = withChanges(state, applyActionOnSelectedSessions(state, 'gym', change));
      continue;
    }
    const completion = { completed: !step.startsWith('-'), restoredPlans };
    state = withChanges(
      state,
      block
        ? applyCompletionOnEvent(state, documents, block, completion)
        : markComplete(state, documents, tasks.slice(0, 1)),
    );
  }
  expect(describeState(state).slice(0, -1)).toEqual(
    work.sessionId ? [...start, `2025-03-10: ${left}`] : [left, `plan: ${left}`],
  );
});

test("deleting a project's session spares what is done of it below", () => {
  const ofGym = { taskId: 'gym', planId: null, sessionId: monday };
  const state = stateWith({
    tasks: [
      { id: 'health', zentConfig: { plans: ['daily'], recurringTask: true } },
      { id: 'gym', parent: 'health', ancestors: ['health'], inheritedConfigs: { plans: ['daily'] } },
    ],
    plans: [{ id: 'daily', taskId: 'health', recurrencePattern: { rule: 'FREQ=DAILY' } }],
    events: [
      event('gymHalf', '13:00', '13:30', { ...ofGym, completed: true, completedAt: now }),
      event('gymWhole', '16:00', '17:00', ofGym),
    ],
  });
  const row = { task: { id: 'health' }, sessionProps: { sessionId: monday } };
  const deleted = withChanges(state, deleteSelected(state, documents, [row]));
  expect(describeState(deleted).slice(-2)).toEqual([
    '2025-03-10: COMPLETED',
    'events: gymHalf, gymWhole deleted',
  ]);
  expect(describeState(complete(deleted, 'gymHalf', false)).slice(-2)).toEqual([
    '2025-03-10: 30 to do, 0 done',
    'events: gymWhole deleted',
  ]);
});
