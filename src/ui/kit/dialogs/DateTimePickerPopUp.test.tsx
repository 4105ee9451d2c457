// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import { DateTimePickerPopUp } from './DateTimePickerPopUp';
import { fitIntoRange } from './pickerRange';

afterEach(cleanup);
// The time zone outlives the test that sets it, so it is put back for the next one.
afterEach(() => setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone: 'Europe/Berlin' }));

test('a day is picked in the time zone of the user, and only within the range', () => {
  setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone: 'America/New_York' });
  const onConfirm = vi.fn();
  render(
    <DateTimePickerPopUp
      isVisible
      // 22:30 on 5 March in New York, and already 6 March here.
      date={new Date('2025-03-06T03:30:00Z')}
      minimumDate={new Date('2025-03-05T12:00:00Z')}
      onConfirm={onConfirm}
      onCancel={() => {}}
    />,
  );
  // The earliest instant is 07:00 on 5 March in New York. So 4 March is not on offer, and the
  // click changes nothing, not even the time of day.
  fireEvent.click(screen.getByRole('radio', { name: 'Tuesday, 4 March 2025' }));
  expect(screen.getByRole('radio', { checked: true }).textContent).toBe('5');
  // The clocks there change in between, and the time of day stays.
  fireEvent.click(screen.getByRole('radio', { name: 'Monday, 10 March 2025' }));
  fireEvent.click(screen.getByRole('button', { name: 'OK' }));
  // New York is four hours behind UTC on 10 March but five on 5 March, so 22:30 is now 02:30 and
  // no longer 03:30.
  expect(onConfirm).toHaveBeenCalledWith(new Date('2025-03-11T02:30:00Z'));
});

test('the keys move the day and the focus, across months and within the range', () => {
  const [date, maximumDate] = [new Date('2025-03-28T12:00:00Z'), new Date('2025-04-08T12:00:00Z')];
  const props = { date, maximumDate, onConfirm() {}, onCancel() {} };
  render(<DateTimePickerPopUp isVisible {...props} />);
  const getChosen = () => screen.getByRole('radio', { checked: true });
  // The second ArrowDown would reach 12 April, past the limit, and stays put. Home goes back to
  // the Sunday of that week, and PageUp from 30 March lands on the last day of the shorter
  // February. The comma keeps 15 and 25 April from matching.
  for (const [key, day] of [
    ['ArrowRight', '29 March'],
    ['ArrowDown', ', 5 April'],
    ['ArrowDown', ', 5 April'],
    ['Home', '30 March'],
    ['PageUp', '28 February'],
  ]) {
    fireEvent.keyDown(getChosen(), { key });
    expect(getChosen().getAttribute('aria-label')).toContain(day);
    expect(document.activeElement).toBe(getChosen());
  }
  // However many days are shown, Tab stops at the chosen one only.
  expect(screen.getAllByRole('radio').filter(({ tabIndex }) => tabIndex === 0)).toEqual([getChosen()]);
});

const range = {
  minimumDate: new Date('2025-03-05T09:10:00Z'),
  maximumDate: new Date('2025-03-05T17:40:00Z'),
};

// In steps, 08:00 gives the first quarter after 09:10, as 09:00 would be too early, and 18:00
// gives the last one before 17:40. A date picker ignores the steps and obeys the limits alone.
test.each([
  { mode: 'time', at: '12:59', gives: '12:45' },
  { mode: 'time', at: '08:00', gives: '09:15' },
  { mode: 'time', at: '18:00', gives: '17:30' },
  { mode: 'date', at: '12:59', gives: '12:59' },
  { mode: 'date', at: '08:00', gives: '09:10' },
] as const)('a $mode picker in steps of 15 minutes takes $at as $gives', ({ mode, at, gives }) => {
  const date = fitIntoRange(new Date(`2025-03-05T${at}:00Z`), { ...range, mode, minuteInterval: 15 });
  expect(date).toEqual(new Date(`2025-03-05T${gives}:00Z`));
});
