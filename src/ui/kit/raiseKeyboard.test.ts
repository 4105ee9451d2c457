/*
 * Runs the Android version on a fake clock, with a fake field in place of the focused one.
 */
import { Keyboard, TextInput } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { raiseKeyboard } from './raiseKeyboard.android';

afterEach(() => void vi.useRealTimers());

test.each([
  { name: 'asks again without a keyboard', isVisible: false, asked: 1 },
  { name: 'keeps the keyboard that is up', isVisible: true, asked: 0 },
  { name: 'leaves a field of the window below alone', isBelow: true, isVisible: false, asked: 0 },
])('the field of a new window $name', ({ isVisible, isBelow = false, asked }) => {
  vi.useFakeTimers();
  const field = { focus: vi.fn(), blur: vi.fn() };
  // `raiseKeyboard` remembers the field focused when it is called. Only one that takes the focus
  // afterwards counts as new.
  let focused = isBelow ? field : undefined;
  Object.assign(TextInput, { State: { currentlyFocusedInput: () => focused } });
  vi.spyOn(Keyboard, 'isVisible').mockReturnValue(isVisible);
  const stop = raiseKeyboard();
  focused = field;
  // This passes the moment at 300 but not the one at 800. After `stop`, the long wait shows that
  // the second is cancelled.
  vi.advanceTimersByTime(500);
  stop();
  vi.advanceTimersByTime(5000);
  expect(field.focus).toHaveBeenCalledTimes(asked);
});
