// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DialogHost } from './DialogHost';
import { showToast } from './toasts';
import { useActionSheetWithCancel } from './useActionSheetWithCancel';
import { useAlert } from './useAlert';

/**
 * The hooks run outside the host that shows their dialogs, so the two need no common parent.
 */
const { createSingleButtonAlert, createTwoButtonAlert } = renderHook(useAlert).result.current;
const { showZtActionSheetWithOptions } = renderHook(useActionSheetWithCancel).result.current;

beforeEach(() => {
  render(<DialogHost />);
});
afterEach(cleanup);

/**
 * getByRole throws unless exactly one button has the name, so each press also checks that the
 * button is there.
 */
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const pressEscape = () => fireEvent.keyDown(document.body, { key: 'Escape' });

test('an alert is answered by its buttons, closed unanswered by Back, and followed by the next one', () => {
  const calls: string[] = [];
  const ask = (message: string) =>
    createTwoButtonAlert(
      'Delete filter',
      message,
      'DELETE',
      () => calls.push(message),
      'CANCEL',
      () => calls.push('cancel'),
    );
  // All four are requested before one is answered, so they have to wait in line.
  act(() => {
    ask('Sure?');
    ask('Really?');
    createSingleButtonAlert('Filter deleted', undefined, 'ok', () => calls.push('ok'), true);
    createSingleButtonAlert('You have been signed out', undefined, 'ok', () => calls.push('out'));
  });
  expect(screen.getByRole('dialog', { name: 'Delete filter. Sure?' })).toBeTruthy();
  // Escape closes "Sure?" without calling either handler, and DELETE then answers "Really?".
  pressEscape();
  press('DELETE');
  expect(screen.getByRole('dialog', { name: 'Filter deleted' })).toBeTruthy();
  // The first Escape closes "Filter deleted", whose last argument keeps its handler from being
  // called. The second closes the sign-out alert, which lacks that argument, so its handler runs
  // and adds 'out'.
  pressEscape();
  pressEscape();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(calls).toEqual(['Really?', 'out']);
});

// An option is reported by its index; the other ways out call onCancel once instead.
test.each([
  { way: 'its first option', close: () => press('Restore'), selected: [0], cancelled: 0 },
  { way: 'Cancel', close: () => press('Cancel'), selected: [], cancelled: 1 },
  { way: 'Escape', close: pressEscape, selected: [], cancelled: 1 },
])('an action sheet closed by $way', ({ close, selected, cancelled }) => {
  const choices: number[] = [];
  const onCancel = vi.fn();
  act(() => showZtActionSheetWithOptions(['Restore'], (index) => choices.push(index), {}, onCancel));
  close();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(choices).toEqual(selected);
  expect(onCancel).toHaveBeenCalledTimes(cancelled);
});

test('toasts are announced one after the other, and each text once', () => {
  // The fake clock must be in place before the first toast starts its timer.
  vi.useFakeTimers();
  act(() => {
    showToast('Task added');
    showToast('Task moved');
    showToast('Task moved');
  });
  const region = screen.getByRole('status');
  expect(region.textContent).toBe('Task added');
  act(() => vi.advanceTimersByTime(2000));
  expect(region.textContent).toBe('Task moved');
  // The repeated text got no turn of its own: the region is empty after four seconds, not six.
  act(() => vi.advanceTimersByTime(2000));
  expect(region.textContent).toBe('');
  vi.useRealTimers();
});
