import { afterEach, expect, test, vi } from 'vitest';
import type { ListRow } from '@/core/store/state';
import type { ViewFilter } from '@/core/vocabulary';
import { getItemUniqueKey } from './itemKeys';

const day = '2026-03-10';
const task = { id: 't1' };
const event = { id: 'e1' };
const plan = { id: 'p1' };
const sessionId = { start: day, number: 2 };

afterEach(() => {
  vi.useRealTimers();
});

test.each<{ row: ListRow; list: ViewFilter; key: string; isAdvancedFilter?: boolean }>([
  { row: { id: 't1' }, list: 'TREE', key: 't1-TREE' },
  { row: { task, event }, list: 'TODAY', key: 't1-e1-TODAY' },
  { row: { task }, list: 'TODAY', key: 't1-null-TODAY' },
  { row: { event, sectionStart: day }, list: 'TODAY', key: `${day}-e1-TODAY` },
  { row: { task }, list: 'FILTER', key: 't1-null-null-null-FILTER' },
  {
    row: { task, sessionProps: { sessionId } },
    list: 'TODAY',
    isAdvancedFilter: true,
    key: `advanced-filter-t1-${day}-2`,
  },
  { row: { id: 't1' }, list: 'TODAY', isAdvancedFilter: true, key: 'advanced-filter-t1' },
  { row: { task, plan, session: { sessionId } }, list: 'SUGGESTION', key: `t1-p1-${day}-2` },
  { row: { task }, list: 'SUGGESTION', key: 't1' },
  { row: { snippetType: 'EVENT', event, sectionStart: day }, list: 'MOBILE_CALENDAR', key: `e1-${day}` },
  {
    row: { snippetType: 'OPEN', startEpoch: 5, sectionStart: day },
    list: 'MOBILE_CALENDAR',
    key: `5-${day}`,
  },
  { row: { snippetType: 'SECTION', sectionStart: day }, list: 'MOBILE_CALENDAR', key: `SECTION-${day}` },
  { row: { event, sectionStart: day }, list: 'MOBILE_CALENDAR', key: `null-e1-null-${day}-MOBILE_CALENDAR` },
  {
    row: { isSection: true, sectionType: 'PLUS', date: day },
    list: 'TODAY',
    key: `flat-list-plus-section-${day}-TODAY`,
  },
  { row: { isSection: true, sectionType: 'DAY', date: day }, list: 'TODAY', key: 'Today' },
  {
    row: { isSection: true, sectionType: 'UNSCHEDULED', date: day },
    list: 'TODAY',
    key: 'Today - Unscheduled:',
  },
])('$key', ({ row, list, isAdvancedFilter, key }) => {
  vi.useFakeTimers({ now: new Date(`${day}T12:00:00`) });
  expect(getItemUniqueKey(row, list, isAdvancedFilter)).toBe(key);
});
