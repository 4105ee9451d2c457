import { createTestStore } from '@tests/support/store';
import { expect, test } from 'vitest';
import { getSelectedData, getSelectedDataById, getSelectedTimeMapsByPopup } from '@/core/selectors';
import {
  toggleSelect,
  updateSelectedData,
  updateSelectedDateRangeByPopup,
  updateSelectedTimeMapsByPopup,
} from './actions';
import { isItemSelected } from './otherClients';

const row = { id: 't1' };

test('removing a row takes every copy of it out of the selection', () => {
  const { dispatch, getState } = createTestStore();
  dispatch(toggleSelect({ id: 't2' }, 'ADD'));
  dispatch(toggleSelect(row, 'ADD'));
  dispatch(toggleSelect(row, 'ADD'));
  const [key = ''] = Object.keys(getSelectedDataById(getState())).filter((id) => id.startsWith('t1'));
  expect(getSelectedData(getState())).toHaveLength(3);
  expect(dispatch(isItemSelected(key))).toBe(true);

  dispatch(toggleSelect(row, 'REMOVE'));
  expect(getSelectedData(getState())).toEqual([{ id: 't2' }]);
  expect(dispatch(isItemSelected(key))).toBe(false);
});

test('a selection of the same rows is not stored again', () => {
  const { dispatch, getState } = createTestStore();
  dispatch(updateSelectedData([row]));
  const before = getState();
  dispatch(updateSelectedData([{ ...row, date: 'changed' }]));
  expect(getState()).toBe(before);
  dispatch(updateSelectedData([]));
  expect(getSelectedDataById(getState())).toEqual({});
});

test.each<{
  does: string;
  change: Parameters<typeof updateSelectedTimeMapsByPopup>;
  result: string[] | null;
}>([
  { does: 'adds, each id once', change: [['b', 'c'], true], result: ['a', 'b', 'c'] },
  { does: 'takes away', change: [['a']], result: ['b'] },
  { does: 'replaces one in its place', change: [['c', 'b'], true, false, 'a'], result: ['c', 'b'] },
  { does: 'replaces all', change: [['c'], true, false, null, true], result: ['c'] },
  { does: 'clears before anything else', change: [['c'], true, true, 'a', true], result: [] },
  { does: 'changes nothing without ids', change: [null, true, false, null, true], result: null },
  { does: 'changes nothing by known ids', change: [['a'], true], result: null },
])('a picker $does', ({ change, result }) => {
  const { dispatch, getState } = createTestStore();
  dispatch(updateSelectedTimeMapsByPopup(['a', 'b'], true));
  const before = getState();
  dispatch(updateSelectedTimeMapsByPopup(...change));
  if (result) expect(getSelectedTimeMapsByPopup(getState())).toEqual(result);
  else expect(getState()).toBe(before);
});

test('a date range without a type loses the former one', () => {
  const { dispatch, getState } = createTestStore();
  dispatch(updateSelectedDateRangeByPopup({ startDate: '2026-03-10' }, false, 'ABSOLUTE'));
  dispatch(updateSelectedDateRangeByPopup({ endDate: '2026-03-12' }));
  expect(getState().applicationReducer.selectedDateRangeByPopup).toEqual({
    startDate: '2026-03-10',
    endDate: '2026-03-12',
    type: undefined,
  });
});
