/*
 * Pins the arithmetic of the agenda's rows, namely their heights, title lines and opening
 * position, all worked out from data with nothing drawn.
 */
import { expect, test } from 'vitest';
import type { CalendarSnippet } from '@/core/store/viewModels';
import {
  getDayAtOffset,
  getEventRowWidth,
  getOpeningIndex,
  getSnippetHeight,
  getTitleLines,
  PADDING_BOTTOM,
  placeRows,
} from './geometry';

const row = (fields: Partial<CalendarSnippet>): CalendarSnippet => ({
  snippetType: 'EVENT',
  sectionStart: '2030-03-05',
  ...fields,
});
const member = (length: number) => ({ isBundleMember: true, event: { id: 'e', name: 'x'.repeat(length) } });

// The width is 360 - 197 = 163. For 34 letters, 34 * 14 / 163 / 1.5 is 1.95, so one line; for 35
// it is 2.004, so two lines and a height of 67, whatever the tShirtValue.
test.each<[Partial<CalendarSnippet>, number]>([
  [member(34), 48],
  [{ ...member(35), tShirtValue: 'LARGE' }, 67],
  [{ isAllDay: true, tShirtValue: 'LARGE' }, 48],
  [{ tShirtValue: 'MEDIUM' }, 85],
  [{ snippetType: 'OPEN', tShirtValue: 'LARGE' }, 139],
  [{ snippetType: 'EMPTY_HOLDER' }, 59],
  [{}, 43],
])('at 360 units the row %j is %i high and holds the lines of its title', (fields, height) => {
  const width = getEventRowWidth(360);
  expect(getSnippetHeight(row(fields), width)).toBe(height);
  expect(getTitleLines(row(fields), width) * 19).toBeLessThanOrEqual(height - PADDING_BOTTOM);
});

// The time column needs 48 * 1.5 = 72, which decides the small row and the member. The medium
// title needs 57 + 18 = 75, more than the usual 74, and 11 go below it.
test.each<[Partial<CalendarSnippet>, number]>([
  [{ tShirtValue: 'SMALL' }, 72],
  [{ tShirtValue: 'MEDIUM' }, 86],
  [{ tShirtValue: 'LARGE' }, 139],
  [member(5), 72],
])('texts half as large again have room in the row %j of %i', (fields, height) => {
  expect(getSnippetHeight(row(fields), getEventRowWidth(360), 1.5)).toBe(height);
});

test('the list opens at today or above its event, and its second row names the day', () => {
  // The tops are 0, 43, 102, 145 and 188. An unknown event gives -1 - 1 = -2, raised to 0, and a
  // row whose top equals the offset is passed over.
  const rows = placeRows(
    [
      row({ snippetType: 'SECTION', sectionStart: '2030-03-04' }),
      row({ snippetType: 'EMPTY_HOLDER', sectionStart: '2030-03-04' }),
      row({ snippetType: 'SECTION' }),
      row({ event: { id: 'a' } }),
      row({ event: { id: 'b' } }),
    ],
    200,
  );
  expect([undefined, 'b', 'gone'].map((id) => getOpeningIndex(rows, '2030-03-05', id))).toEqual([2, 3, 0]);
  expect([42, 43].map((offset) => getDayAtOffset(rows, offset))).toEqual(['2030-03-04', '2030-03-05']);
});
