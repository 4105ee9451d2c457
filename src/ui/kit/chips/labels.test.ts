// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { getDurationLabel } from './durations';
import { getIconAndText } from './planStatus';

// The cases follow the order of the checks: recurrence wins over code 1, and code 3 wins over the
// HAND shape, which would read "Out of budget" by itself.
test.each<[Parameters<typeof getIconAndText>[0], string | undefined]>([
  [{ isRecurring: true, code: 1, iconShapeValue: 'HAND' }, 'Recurring task'],
  [{ code: 3, iconShapeValue: 'HAND' }, 'Cannot schedule'],
  [{ iconShapeValue: 'CALENDAR', iconColorValue: 'RED' }, 'Scheduled'],
  [{ iconShapeValue: 'FLEXIBLE', iconColorValue: 'LIGHT_GREY' }, 'Waiting for Update Schedule'],
  [{ iconShapeValue: 'EVENT_CHIP', iconShapeText: 'Today' }, '√ Today'],
  [{ iconShapeValue: 'MISSED_CHIP', ignoreText: true }, undefined],
  [{ iconShapeValue: 'UNSCHEDULED_CHIP', ignoreText: true }, 'Unscheduled'],
  [{}, undefined],
])('the verdict %j reads %j', (input, expected) => {
  const status = getIconAndText(input);
  expect(status?.text ?? status?.toolTipText).toBe(expected);
});

// 30 of 90 minutes is a part and shows both, while 45 against 30 isn't and shows the task's alone.
// Zero counts as a duration, not as a missing one. The space at the end comes from the formatted
// duration.
test.each([
  { task: 90, block: 30, label: '30 min  / 1 hr 30 min ' },
  { task: 30, block: 45, label: '30 min ' },
  { task: null, block: 45, label: '45 min ' },
  { task: 0, block: null, label: '0 min ' },
  { task: null, block: null, label: undefined },
])('$task minutes of work in a block of $block read $label', ({ task, block, label }) => {
  expect(getDurationLabel(task, block)).toBe(label);
});
