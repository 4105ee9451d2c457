/*
 * Checks the rules by which a changed setting pulls others along, and that a refused value leaves
 * the user as it was. Each table row holds a finished result beside the preferences expected in
 * it. The last test covers a plain setter, the untouched input and the missing user.
 */
import { expect, test } from 'vitest';
import type { SchedulingPrefs, User } from '@/core/documents';
import {
  setBufferOptions,
  setDefaultMbl,
  setSlotLength,
  setTimeZone,
} from '@/data/otherClients/userSettings';

/**
 * The id and email are there so that a setter which drops fields outside the preferences fails the
 * comparison.
 */
const user = (schedulingPrefs: SchedulingPrefs): User => ({ id: 'u', email: 'a@b.example', schedulingPrefs });

// The setters run while the table is built, so one that throws stops the whole file, not just its
// row.
test.each<[string, Partial<User>, SchedulingPrefs]>([
  ['a slot of 7 minutes', setSlotLength(user({ slotLength: 15 }), 7), { slotLength: 15 }],
  [
    'no slot at all',
    setSlotLength(user({ slotLength: 15, defaultMbl: 30 }), 0),
    { slotLength: 15, defaultMbl: 30 },
  ],
  ['a longer slot', setSlotLength(user({ defaultMbl: 20 }), 30), { slotLength: 30, defaultMbl: 30 }],
  ['a shorter slot', setSlotLength(user({ defaultMbl: 75 }), 30), { slotLength: 30, defaultMbl: 60 }],
  ['a block of whole slots', setDefaultMbl(user({ slotLength: 15 }), 45), { slotLength: 15, defaultMbl: 45 }],
  ['a block of broken slots', setDefaultMbl(user({ slotLength: 15 }), 40), { slotLength: 15 }],
  ['a block before any slot', setDefaultMbl(user({}), 45), {}],
  [
    'no buffer',
    setBufferOptions(user({ bufferOptions: { type: 'FIXED', fixed: 5 }, smallTaskBuffer: 3 }), null),
    { bufferOptions: { type: null, percent: null, fixed: null }, smallTaskBuffer: null },
  ],
  [
    'a buffer in percent',
    setBufferOptions(user({ bufferOptions: { type: 'FIXED', fixed: 5 }, smallTaskBuffer: 3 }), 'PERCENT', 10),
    { bufferOptions: { type: 'PERCENT', percent: 10, fixed: null }, smallTaskBuffer: 3 },
  ],
])('after setting %s', (_name, changed, schedulingPrefs) => {
  expect(changed).toEqual(user(schedulingPrefs));
});

test('a setting leaves the others as they are, and needs a user', () => {
  const before: User = { id: 'u', calendarSettings: { timeFormat: 'HH:mm', timezone: 'Europe/Berlin' } };
  expect(setTimeZone(before, 'Asia/Tokyo')).toEqual({
    id: 'u',
    calendarSettings: { timeFormat: 'HH:mm', timezone: 'Asia/Tokyo' },
  });
  // The nested settings are copied too: writing into them would change the caller's user.
  expect(before.calendarSettings?.timezone).toBe('Europe/Berlin');
  // Two ways to the same result: one setter goes through the calendar settings, the other through
  // the preferences.
  expect([setTimeZone(null, 'Asia/Tokyo'), setSlotLength(null, 30)]).toEqual([{}, {}]);
});
