/*
 * Tests whether the events that a scheduling run leaves in an account keep the rules: no overlaps,
 * allowed hours and days, right order, right minutes and no overlooked time. listBlocks comes
 * first; it pairs each unfinished dynamic event with its task and plan and marks those whose time
 * the run chose. The checks that take this list need the very account it was made from, since
 * events, tasks and plans are matched by object identity. The clock is read anew in several
 * places, so it has to stand still from the run to the last check. A broken rule ends in a failed
 * expect.
 */
import { expect } from 'vitest';
import {
  type DateTime,
  getEndOfDay,
  getMomentForDate,
  getStartOfToday,
  ONE_DAY,
  ONE_MINUTE,
} from '@/core/dates';
import type { CalendarEvent, Plan, SessionId, Task, User } from '@/core/documents';
import { getSessionKey } from '@/core/getters/session';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { getStartAndEndDateAndEpochOfSession } from '@/model/recurrence/timeFrame';
import { hasSequential } from '@/queries/settings';
import { getTimeMaps, inTrashTask, isActiveTask, isCompleteTask } from '@/queries/taskPredicates';
import type { Account } from '@/scheduler';
import { randomTimeMaps } from './randomAccount';
import { findIn } from './scheduler';

/** What must hold of any schedule, worked out from the documents alone and without the scheduler's own code. */

/** An open block on the calendar that is not over. */
interface Block {
  readonly event: CalendarEvent;
  readonly start: number;
  readonly end: number;
  readonly task: Task;
  /**
   * Either a plan of the task itself or one it inherits; comparing plan.taskId with task.id tells
   * which.
   */
  readonly plan: Plan;
  /** From here on the run chose its time: of one that is under way, from the next slot. */
  readonly chosenFrom: number;
  /**
   * False for a block with a fixed plan, a pinned one, or one that ends by the next slot. Such
   * blocks still take up time, but are not themselves judged for place or overlap.
   */
  readonly isNew: boolean;
}

/**
 * The task's own value wins even when it is false or 0; only null or undefined falls through to
 * the inherited one. The result can still be undefined, which callers have to tell apart from
 * false.
 */
const setting = <
  Name extends 'mbl' | 'noBuffer' | 'timeMapOperation' | `autoPostpone${'Missed' | 'Unscheduled'}`,
>(
  task: Task,
  name: Name,
) => task.zentConfig?.[name] ?? task.inheritedConfigs?.[name];

/**
 * One plan of its own is enough to hide all inherited plans; the two kinds are never mixed.
 */
const getPlans = ({ plans }: Account, task: Task): Plan[] => {
  const own = plans.filter(({ taskId }) => taskId === task.id);
  return own.length > 0 ? own : plans.filter(({ id }) => task.inheritedConfigs?.plans?.includes(id));
};

export const isWithin = (task: Task, id: string | undefined) =>
  task.id === id || task.ancestors?.includes(id ?? '');
const isOpen = (task: Task) => !inTrashTask(task) && !isCompleteTask(task);
/**
 * Missing time stamps become 0, so such an event counts as long over and overlaps nothing that
 * lies ahead.
 */
const timesOf = ({ startTimeStamp: start = 0, endTimeStamp: end = 0 }: CalendarEvent) => ({ start, end });
const minutesOf = ({ start, end }: Block) => (end - start) / ONE_MINUTE;

/** The account is the one after the run. */
export function listBlocks(account: Account): Block[] {
  const now = Date.now();
  const slot = (account.user.schedulingPrefs?.slotLength ?? 0) * ONE_MINUTE;
  // Clocks change by whole slots on the test's days, but for the half hour of one place.
  const nextSlot = now - (now % slot) + slot;
  return account.events.flatMap((event) => {
    const { start, end } = timesOf(event);
    const task = findIn(account.tasks, event.taskId ?? '');
    if (!task || event.type !== 'DYNAMIC' || event.completed || end <= now) return [];
    // An event names a plan only if the task owns it. For an inherited plan its planId has to be
    // null, and the first inherited plan is then taken.
    const plan = getPlans(account, task).find(
      ({ id, taskId }) => event.planId === (taskId === task.id ? id : null),
    );
    if (!plan) throw new Error(`${event.id} belongs to no plan of its task.`);
    const chosenFrom = start < now ? nextSlot : start;
    // At 10:07 with slots of 15 minutes, a block from 9:45 to 10:45 is new from 10:15 on, while
    // one from 9:45 to 10:15 leaves the run nothing to choose.
    const isNew = plan.type !== 'FIXED' && !event.pinned && chosenFrom < end;
    return { event, start, end, task, plan, chosenFrom, isNew };
  });
}

/** All that takes time, with the time that stays free after it. */
function listBusy({ user, events }: Account, blocks: readonly Block[]) {
  return events
    .filter(
      ({ type, inTrash, free, sideLined, dontShowOnCalendar, temp }) =>
        !(type === 'UNSCHEDULED' || inTrash || free || sideLined || dontShowOnCalendar || temp),
    )
    .map((event) => {
      // As an obstacle a block counts from its real start, not from chosenFrom, because the part
      // under way is taken too.
      const block = blocks.find((each) => each.event === event);
      return block ? { ...withBuffer(block, user), start: block.start } : { id: event.id, ...timesOf(event) };
    });
}

function withBuffer({ event, task, plan, chosenFrom, end }: Block, { schedulingPrefs }: User) {
  // Only an explicit false asks for a buffer; an unset value means none.
  const hasBuffer = setting(task, 'noBuffer') === false && plan.type !== 'FIXED';
  const slot = (schedulingPrefs?.slotLength ?? 0) * ONE_MINUTE;
  return { id: event.id, start: chosenFrom, end: end + (hasBuffer ? slot : 0) };
}

export function checkOverlaps(account: Account, blocks: readonly Block[]): void {
  const busy = listBusy(account, blocks);
  for (const own of blocks.filter(({ isNew }) => isNew).map((block) => withBuffer(block, account.user))) {
    // Ends are exclusive, so 9:00 to 10:00 and 10:00 to 11:00 go together. With a buffer of 15
    // minutes the first reaches to 10:15 and the pair fails.
    expect(busy.filter(({ id, start, end }) => id !== own.id && start < own.end && own.start < end)).toEqual(
      [],
    );
  }
}

/**
 * The days are fixed here and not read from the plan, so plans with onAnySelectedDays must select
 * these same ones for the weekday check to mean anything.
 */
const isChosen = ({ weekday }: DateTime) => [2, 6, 0].includes(weekday);

export function checkPlaces({ user }: Account, blocks: readonly Block[]): void {
  const horizon = getStartOfToday().add(13, 'day').endOf('day').valueOf();
  for (const block of blocks.filter(({ isNew }) => isNew)) {
    const { event, chosenFrom: start, end, task, plan } = block;
    const [first, last] = [getMomentForDate(start), getMomentForDate(event.end)];
    const range = getRange(block, user);
    // Seven days in a row hold each weekday once, so a longer range needs no further look.
    const days = Array.from({ length: 7 }, (_, count) =>
      getMomentForDate(range.start).add(count, 'day'),
    ).filter((day) => day.valueOf() <= range.end);
    // Only a session that was put off can have none of the days that were chosen for it.
    const isPutOff = Boolean(getSessionProps(task, event.sessionId).exception?.deferredDate);
    const isPastItsDays = isPutOff && !days.some(isChosen);
    // Each entry is a rule that has to be true. Only the broken ones are kept, so that a failure
    // shows their names. An end at midnight already has the next day's number and breaks the rule
    // for the day.
    const faults = Object.entries({
      texts: getMomentForDate(event.start).valueOf() === block.start && last.valueOf() === end,
      day: first.dayNumber === last.dayNumber,
      horizon: end < horizon,
      range: start >= range.start && end <= range.end,
      slot: first.minute % (user.schedulingPrefs?.slotLength ?? 0) === 0,
      timeMaps: isInHours(task, start, end),
      weekday: !plan.recurrencePattern?.onAnySelectedDays || isChosen(first) || isPastItsDays,
      // Of what is to be done several times in a period, one is enough for a day.
      dayOfItsOwn: !blocks.some(
        ({ event: { sessionId, taskId }, start: other }) =>
          taskId === task.id &&
          sessionId?.start === event.sessionId?.start &&
          sessionId?.number !== event.sessionId?.number &&
          getMomentForDate(other).dayNumber === first.dayNumber,
      ),
    }).filter(([, holds]) => !holds);
    expect(faults, `${task.id} at ${event.start}`).toEqual([]);
  }
}

function isInHours(task: Task, start: number, end: number): boolean {
  const ids = getTimeMaps(task).length > 0 ? getTimeMaps(task) : ['days'];
  const isInMaps = (instant: number) => {
    const time = getMomentForDate(instant);
    const isIn = (id: string) => {
      const [from = 0, to = 0, days = ''] = randomTimeMaps[id] ?? [];
      // Hours are whole and the upper one is exclusive: with a map up to 17, 16:55 is in and 17:00
      // is out. An unknown id has no hours at all.
      return time.hour >= from && time.hour < to && days.includes(time.format('ddd').toLowerCase());
    };
    // The maps are joined anew for each instant, so without AND a block may run from the hours of
    // one map into those of another.
    return setting(task, 'timeMapOperation') === 'AND' ? ids.every(isIn) : ids.some(isIn);
  };
  // One sample for every five minutes, without the end itself: an hour from 9:00 is tested at
  // 9:00, 9:05 and so on to 9:55, so it may end just when the hours do.
  const instants = Array.from(
    { length: Math.ceil((end - start) / ONE_MINUTE / 5) },
    (_, index) => start + 5 * index * ONE_MINUTE,
  );
  return instants.every(isInMaps);
}

function getRange(
  { event, task, plan }: Pick<Block, 'task' | 'plan'> & Partial<Block>,
  user: User,
): { start: number; end: number } {
  const start = plan.start ? getMomentForDate(plan.start).valueOf() : 0;
  const sessionId = event?.sessionId;
  if (sessionId) {
    const frame = getStartAndEndDateAndEpochOfSession(
      sessionId,
      getSessionProps(task, sessionId).exception,
      plan,
    );
    // A periodical session whose frame is already over may come at any later time; otherwise the
    // end of the frame binds.
    const isLifted = plan.recurrencePattern?.periodical && frame.planEnd < Date.now();
    return {
      start: Math.max(start, frame.planStart),
      end: isLifted ? Number.POSITIVE_INFINITY : frame.planEnd,
    };
  }
  const end = (plan.end?.includes('T') ? getMomentForDate(plan.end) : getEndOfDay(plan.end)).valueOf();
  // Which setting can lift the end depends on whether it has passed. A false on the task holds
  // even if the user's preference is true.
  const name = end <= Date.now() ? 'autoPostponeMissed' : 'autoPostponeUnscheduled';
  const isLifted = setting(task, name) ?? user.schedulingPrefs?.[name];
  return { start, end: !plan.end || isLifted ? Number.POSITIVE_INFINITY : end };
}

/** The one task with its subtasks comes before the other. */
interface Precedence {
  readonly earlier: string;
  readonly later: string;
  /**
   * In milliseconds, unlike the gap of a dependency, which is in minutes.
   */
  readonly gap: number;
  /** Of a sequence. */
  readonly parent?: Task;
}

export function listPrecedences({ tasks }: Account): Precedence[] {
  const open = tasks.filter(isOpen);
  const dependencies = open.flatMap(({ id, dependencies = [] }) =>
    dependencies.flatMap(({ entityId = '', type, gap = 0, disabled }) => {
      if (disabled || !findIn(open, entityId)) return [];
      // If B is AFTER A, A is the earlier one; with another type the task that holds the
      // dependency comes first.
      const [earlier, later] = type === 'AFTER' ? [entityId, id] : [id, entityId];
      return { earlier, later, gap: gap * ONE_MINUTE };
    }),
  );
  const sequences = open.flatMap((a) => {
    const parent = findIn(open, a.parent ?? '');
    if (!parent || !hasSequential(parent) || parent.zentConfig?.noInheritance) return [];
    // Pairs each task with all later ones, not just its neighbour: orders 1, 2 and 3 give 1-2, 1-3
    // and 2-3. So 3 is still held behind 1 when 2 has no block. Equal orders bind nothing.
    const later = open.filter((b) => b.parent === a.parent && (b.order ?? 0) > (a.order ?? 0));
    return later.map((b) => ({ earlier: a.id, later: b.id, gap: 0, parent }));
  });
  return [...dependencies, ...sequences];
}

export function checkOrder(account: Account, blocks: readonly Block[]): void {
  const active = blocks.filter(({ task }) => isActiveTask(task) && task.type !== 'SECTION');
  // Blocks without a session share one lane, and each session of a plan has its own. Order is
  // compared within a lane only, and inside a session's lane only for sequences.
  const laneOf = ({ plan, event }: Block) =>
    event.sessionId ? plan.id + getSessionKey(event.sessionId) : '';
  for (const { earlier, later, gap, parent } of listPrecedences(account)) {
    for (const a of active.filter(({ task }) => isWithin(task, earlier))) {
      for (const b of active.filter((block) => isWithin(block.task, later) && laneOf(block) === laneOf(a))) {
        if (laneOf(a) && !parent) continue;
        // If the later block was not chosen by the run, the earlier one still has to end before
        // it, unless the later one has already begun.
        const isAhead = b.isNew || (a.isNew && b.start > Date.now());
        if (isAhead)
          expect(b.chosenFrom - gap, `${b.task.id} after ${a.task.id}`).toBeGreaterThanOrEqual(a.end);
        // Later work must not get time while part of the earlier work is still without any.
        if (b.isNew) expect(getShortage(a.task, a.plan, a.event.sessionId), `${a.task.id} first`).toBe(0);
      }
    }
  }
  for (const task of account.tasks) {
    for (const { entityId = '', type, gap = 0, disabled } of task.dependencies ?? []) {
      const other = findIn(account.events, entityId);
      if (!other || disabled || other.completed || other.inTrash) continue;
      // Nothing can come before what has begun.
      if (type === 'BEFORE' && timesOf(other).start <= Date.now()) continue;
      for (const block of active.filter(
        (each) => each.isNew && !laneOf(each) && isWithin(each.task, task.id),
      )) {
        const distance =
          type === 'AFTER' ? block.chosenFrom - timesOf(other).end : timesOf(other).start - block.end;
        expect(distance, `${block.task.id} and ${entityId}`).toBeGreaterThanOrEqual(gap * ONE_MINUTE);
      }
    }
  }
}

export function checkNoCycle(account: Account): void {
  // Each task is split into a start and an end, with its subtasks in between. That also exposes a
  // subtask that waits for its own parent: the parent's end leads to the subtask's start, on to
  // its end and back to the parent's end.
  let edges = [
    ...listPrecedences(account).map(({ earlier, later }) => [`${earlier} ends`, later]),
    ...account.tasks.filter(isOpen).flatMap(({ id, parent }) => [
      [id, `${id} ends`],
      [`${parent}`, id],
      [`${id} ends`, `${parent} ends`],
    ]),
  ];
  for (let count = 0; count !== edges.length; ) {
    count = edges.length;
    const targets = new Set(edges.map(([, to]) => to));
    // An edge whose source nothing leads to cannot be part of a cycle. Dropping these until a pass
    // removes none empties the list, unless there is a cycle.
    edges = edges.filter(([from]) => targets.has(from));
  }
  expect(edges).toEqual([]);
}

/**
 * The outcome is stored in one of three places: the session's exception, the task's own plan, or
 * the task itself if the plan is inherited.
 */
function getOutcome(task: Task, plan: Plan, sessionId: SessionId | undefined) {
  if (sessionId) return getSessionProps(task, sessionId).exception?.schedulingOutcome;
  return plan.taskId === task.id ? plan.schedulingOutcome : task.schedulingOutcome;
}

const getShortage = (...unit: Parameters<typeof getOutcome>) => getOutcome(...unit)?.timeShortage ?? 0;

/** Also the minimum length of the blocks, and of what is left over. */
export function checkMinutes(account: Account, blocks: readonly Block[]): void {
  const { defaultTaskDuration = 0 } = account.user.schedulingPrefs ?? {};
  const active = account.tasks.filter(isActiveTask);
  const isLeaf = ({ id, zentConfig }: Task) =>
    zentConfig?.noInheritance || !active.some(({ ancestors }) => ancestors?.includes(id));
  for (const task of active.filter(isLeaf)) {
    for (const plan of getPlans(account, task).filter(({ type }) => type !== 'FIXED')) {
      const ofPlan = blocks.filter((block) => block.task === task && block.plan === plan);
      // Sessions that were judged but got no block are found only through their exceptions;
      // without these their shortage would go unchecked.
      const judged =
        task.recurrenceInfo?.exceptions?.filter(({ schedulingOutcome }) => schedulingOutcome) ?? [];
      const sessions = [...ofPlan.map(({ event }) => event), ...judged].map(({ sessionId }) => sessionId);
      for (const sessionId of plan.recurrencePattern ? sessions : [undefined]) {
        const own = ofPlan.filter(({ event }) => getSessionKey(event.sessionId) === getSessionKey(sessionId));
        const placed = own.filter(({ isNew, start }) => isNew && start >= Date.now()).map(minutesOf);
        const ofSession = sessionId && getSessionProps(task, sessionId).exception?.duration;
        const { duration } = plan.taskId === task.id && !sessionId ? plan : task;
        // Minutes the run did not place afresh, such as pinned blocks and those under way, at
        // their full length.
        const kept = sum(own.map(minutesOf)) - sum(placed);
        // A task without minutes gives its sessions none of its own.
        const minutes =
          ofSession?.remainingTime ?? (sessionId ? duration?.remainingTime || null : duration?.remainingTime);
        // With 120 minutes remaining and 30 kept, 90 are needed; if 60 are placed, the shortage
        // has to be 30. More kept than remaining gives 0, not a negative need.
        const need = Math.max((minutes ?? defaultTaskDuration) - kept, 0);
        const shortage = getShortage(task, plan, sessionId);
        const isBacklog = getOutcome(task, plan, sessionId)?.status === 'BACKLOG';
        expect(sum(placed) + shortage, task.id).toBe(isBacklog ? 0 : need);

        const mbl = getShortestBlock(task, account.user);
        // The limit drops to the need when that is smaller: with a minimum of 30 and a need of 20,
        // one block of 20 is fine. Zero means nothing is left over and is passed by.
        expect([...placed, shortage].filter((length) => length && length < Math.min(mbl, need))).toEqual([]);
      }
    }
  }
}

/** Whoever lacks time has not overlooked any. Only of work that waits for nothing and wants no time after its blocks. */
export function checkNothingIsFree(account: Account, blocks: readonly Block[]): void {
  const { user, tasks } = account;
  const slot = (user.schedulingPrefs?.slotLength ?? 0) * ONE_MINUTE;
  const horizon = getStartOfToday().add(13, 'day').endOf('day').valueOf();
  const busy = listBusy(account, blocks);
  const bound = new Set([
    ...listPrecedences(account).flatMap(({ earlier, later }) => [earlier, later]),
    // A gap also holds after work that is completed.
    ...tasks
      .filter(isCompleteTask)
      .flatMap(({ dependencies = [] }) => dependencies)
      .flatMap(({ entityId, type, gap, disabled }) =>
        type === 'BEFORE' && gap && !disabled ? entityId : [],
      ),
  ]);
  for (const task of tasks.filter(isActiveTask)) {
    const [plan, another] = getPlans(account, task);
    const { status, timeShortage = 0, indirect, unscheduledReason = '' } = task.schedulingOutcome ?? {};
    const family = [task, ...tasks.filter(({ id }) => task.ancestors?.includes(id))];
    // A bond of an ancestor holds for its subtasks too, so the whole line upwards is searched.
    const isBound = family.some(({ id, dependencies = [] }) => bound.has(id) || dependencies.length > 0);
    const isSimple = plan && !another && !plan.recurrencePattern && plan.type !== 'FIXED' && !indirect;
    if (!isSimple || isBound || !timeShortage || status === 'MISSED_PLAN') continue;
    if (setting(task, 'noBuffer') === false || /SEQUENCE|DEPENDENCY/.test(unscheduledReason ?? '')) continue;
    const range = getRange({ task, plan }, user);
    const shortest = getShortestBlock(task, user);
    // A rest must not be shorter than a block either. Time is given away in steps of five minutes.
    const length = Math.ceil((timeShortage < 2 * shortest ? timeShortage : shortest) / 5) * 5 * ONE_MINUTE;
    // The last start from which the full length still fits. The horizon keeps it finite when the
    // range has no end.
    const last = Math.min(range.end, horizon) - length;
    const first = Math.ceil(Math.max(range.start, Date.now()) / slot) * slot;
    for (let start = first; start <= last; start += slot) {
      const end = start + length;
      const isTaken = busy.some((other) => other.start < end && start < other.end);
      const [first, next] = [getMomentForDate(start), getMomentForDate(end)];
      // Hours that the clocks show twice or skip are left alone.
      const isPlainDay =
        first.startOf('day').add(1, 'day').valueOf() - first.startOf('day').valueOf() === ONE_DAY;
      const isFree =
        !isTaken && isPlainDay && first.dayNumber === next.dayNumber && isInHours(task, start, end);
      // Yields the free time as text instead of true, so that a failure names the moment that was
      // overlooked.
      expect(isFree && first.format('YYYY-MM-DD HH:mm'), `${task.id} could have time`).toBe(false);
    }
  }
}

const getShortestBlock = (task: Task, { schedulingPrefs }: User): number => {
  const { slotLength = 0, defaultMbl = 0 } = schedulingPrefs ?? {};
  // Rounds down to whole slots but never below one: with slots of 15 minutes, 40 becomes 30 and 10
  // becomes 15.
  return Math.max(Math.floor((setting(task, 'mbl') ?? defaultMbl) / slotLength), 1) * slotLength;
};

const sum = (numbers: readonly number[]) => numbers.reduce((a, b) => a + b, 0);
