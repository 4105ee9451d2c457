/*
 * Checks that rows are matched to a dropped order by task and not by event, and that differing
 * tasks give no order.
 */
import { expect, test } from 'vitest';
import type { ListRow } from '@/core/store/state';
import { getInDroppedOrder } from './droppedOrder';

const block = (taskId: string, eventId: string): ListRow => ({
  task: { id: taskId },
  event: { id: eventId },
});
const dropped = [block('b', 'e2'), block('a', 'e1'), block('b', 'e3')];

test('the new rows keep the dropped order, also when a task has got another event', () => {
  // Both rows of `b` match the same subject, so they are handed out in their own order: `rows[1]`
  // first, `rows[2]` last.
  const rows = [block('a', 'e1'), block('b', 'placeholder'), block('b', 'e3')];
  expect(getInDroppedOrder(rows, dropped)).toEqual([rows[1], rows[0], rows[2]]);
});

test('as many rows of other tasks are shown as they come', () => {
  expect(getInDroppedOrder([block('a', 'e1'), block('b', 'e2'), block('c', 'e3')], dropped)).toBeUndefined();
});
