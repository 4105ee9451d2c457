/*
 * Checks with fake timers that a scheduled action is held back while an animation runs, and is run
 * once when the last one ends.
 */
import { expect, test, vi } from 'vitest';
import { beginInteraction, interactionScheduler } from './interactions';

test('an action waits until every running animation has ended', () => {
  // Has to come before the action is scheduled, since the scheduler defers it with `setTimeout`.
  vi.useFakeTimers();
  const action = vi.fn();
  const endFirst = beginInteraction();
  interactionScheduler.runAfterInteractions(action);
  // Begins after the action was scheduled but before its timer fires; the count is read only when
  // the timer fires, so this animation holds the action back too.
  const endSecond = beginInteraction();
  endFirst();
  // A second call must not count again. Otherwise the count would drop from 1 to 0 while the
  // second animation still runs, and the action would run too early.
  endFirst();
  // Fires the action's timer while the count is 1, which moves the action to the waiting list.
  vi.runAllTimers();
  expect(action).not.toHaveBeenCalled();
  endSecond();
  // Ending the last animation only schedules the waiting action anew, so the timers have to run a
  // second time.
  vi.runAllTimers();
  expect(action).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
