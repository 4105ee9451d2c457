/*
 * Plays a random stretch of use on an account and returns the changed account. The documents go
 * into a store state, and each open block meets at most one act. Completions and deferrals are
 * folded into that state at once, so later blocks see their effects; drags wait in a map and are
 * laid over the events at the end.
 */
import { getEpochOfDate, getMomentForDate, ONE_DAY } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { setStart } from '@/model/events/edits';
import { withChanges } from '@/queries/index/workingState';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import type { Account } from '@/scheduler';
import { applyDeferAlgorithm } from '@/services/deferral/applyDeferral';
import { applyCompletionOnEvent } from '@/services/events/completion';
import type { Random } from './contractCases';
import { createTestDocuments } from './documents';
import { withTimeStamps } from './randomAccount';
import { stateWith } from './state';

const isOpenBlock = ({ type, completed, inTrash, temp, dontShowOnCalendar }: CalendarEvent) =>
  type === 'DYNAMIC' && !completed && !inTrash && !temp && !dontShowOnCalendar;

/**
 * What people do until they schedule again, by the rules that the app has for it: they tick off most of what is over
 * and miss the rest, finish early, drag a block to another time, put something off and block time.
 */
export function liveOn(account: Account, random: Random): Account {
  const { below, chance, pick } = random;
  const now = Date.now();
  let count = 0;
  // The counter keeps ids apart within one call, the time between calls, so the clock has to move
  // on before the next.
  const documents = { ...createTestDocuments(), newId: () => `${now}.${++count}` };
  const start: RootState = stateWith({ tasks: account.tasks, plans: account.plans, events: account.events });
  let state: RootState = { ...start, authReducer: { ...start.authReducer, user: account.user } };
  const stored = new Set(account.events);
  const dragged = new Map<string, CalendarEvent>();

  for (const event of account.events.filter(isOpenBlock)) {
    const [from, to] = [getEpochOfDate(event.start ?? null), getEpochOfDate(event.end ?? null)];
    const isOver = to <= now;
    // Read again from the state, because an act on an earlier block may have closed or removed
    // this one.
    const current = state.firestore.data.events?.[event.id];
    if (!current || !isOpenBlock(current)) continue;
    // A block that is over is completed with a chance of 0.6, one under way with 0.2, one ahead
    // with 0.02.
    if (chance(isOver ? 0.6 : from < now ? 0.2 : 0.02)) {
      state = withChanges(state, applyCompletionOnEvent(state, documents, current, { completed: true }));
    } else if (!isOver && chance(0.04)) {
      const day = getMomentForDate(now + below(8) * ONE_DAY);
      dragged.set(event.id, withTimeStamps(setStart(event, day, 8 + below(10), pick([0, 30]))));
    } else if (!isOver && event.planId && chance(0.03)) {
      const [plan, task] = [findPlan(event.planId, state), find(event.taskId, state)];
      if (plan?.type === 'FIXED') continue;
      const option = pick(['ONE_DAY', 'ONE_WEEK']);
      state = withChanges(
        state,
        applyDeferAlgorithm(state, plan, task, event.sessionId, { option, epoch: now }),
      );
    }
  }
  const { tasks = [], completedTasks = [], plans = [], events = [] } = state.firestore.ordered;
  const blocked = getMomentForDate(now + below(3) * ONE_DAY).at(8 + below(10), pick([0, 30]));
  const meeting = withTimeStamps({
    id: `meeting ${now}`,
    type: 'BLOCKED',
    start: blocked.format('YYYY-MM-DDTHH:mm:ss'),
    end: blocked.add(pick([30, 60, 120]), 'minute').format('YYYY-MM-DDTHH:mm:ss'),
  });
  // An event that is the same object as before is kept as it is; one that the acts replaced goes
  // through withTimeStamps again. A dragged version wins over both, but only if its event is still
  // in the state.
  return {
    ...account,
    tasks: [...tasks, ...completedTasks],
    plans: [...plans],
    events: [
      ...events.map((event) => dragged.get(event.id) ?? (stored.has(event) ? event : withTimeStamps(event))),
      ...(chance(0.3) ? [meeting] : []),
    ],
  };
}
