/*
 * Exercises the life of a filter criterion: built and checked, stored in a filter, removed, tested
 * against the state for deleted targets, and read back for the editor. Most cases compare plain
 * objects, while the date range case records what reaches a mocked `dispatch`.
 */
import { stateWith } from '@tests/support/state';
import { treeOf } from '@tests/support/tree';
import { expect, test, vi } from 'vitest';
import type { CriterionValue } from '@/core/documents';
import { durationChipTextValue } from './controls';
import { addCriteria, getCriteriaObject, removeCriteria } from './criteria';
import { applyAbsoluteDateRange, getSelectedFilterValues } from './editorActions';
import { checkValidityOfFilterObject, keepExistingIds } from './validity';

const error = 'data integrity error.';

// An empty keyword is a value and gets stored, while a missing one asks for nothing. A kind
// without an entry in the table, such as MOOD, is ignored rather than refused.
test.each<[string, CriterionValue, 'stored' | 'refused' | 'ignored']>([
  ['TAG', { list: ['a'], string: 'AND' }, 'stored'],
  ['TAG', { list: ['a'] }, 'refused'],
  ['TIME_MAP', { list: [], string: 'OR' }, 'refused'],
  ['ZONE', { list: ['a', ''] }, 'refused'],
  ['PARENT', { string: '' }, 'refused'],
  ['KEYWORDS', { string: '' }, 'stored'],
  ['KEYWORDS', {}, 'ignored'],
  ['STATUS', { string: 'LATE' }, 'refused'],
  ['FAVORITE', { boolean: false }, 'stored'],
  ['FAVORITE', {}, 'refused'],
  ['DURATION', { lowerBound: null, upperBound: 0 }, 'stored'],
  ['DURATION', { lowerBound: null, upperBound: null }, 'refused'],
  ['CREATED_IN', { string: 'PAST_X_DAYS', number: 0 }, 'refused'],
  ['CREATED_IN', { string: 'ABSOLUTE', lowerBound: 1 }, 'refused'],
  ['CREATED_IN', { string: 'FLEXIBLE' }, 'stored'],
  ['PRIORITY', { number: 0 }, 'refused'],
  ['MOOD', { string: 'GOOD' }, 'ignored'],
])('%s with %o is %s', (type, value, outcome) => {
  // `toEqual` skips undefined properties, so `{}` stands for a result with neither a criterion nor
  // an error.
  const expected = { stored: { criteria: { type, value } }, refused: { error }, ignored: {} };
  expect(getCriteriaObject(type, value)).toEqual(expected[outcome]);
});

test('a filter has one criterion of a kind, the last one set', () => {
  // The zone goes in with AND, but is stored with OR.
  const filter = addCriteria(null, 'ZONE', { list: ['home'], string: 'AND' }).result;
  const both = addCriteria(filter, 'FAVORITE', { boolean: true }).result;
  // The new zone has no operation and still gets OR. It lands behind FAVORITE because the former
  // zone is taken out and the new one appended.
  const { result } = addCriteria(both, 'ZONE', { list: ['work'] });
  expect(result?.criteria).toEqual([
    { type: 'FAVORITE', value: { boolean: true } },
    { type: 'ZONE', value: { list: ['work'], string: 'OR' } },
  ]);
  // A refused value leaves the filter as it was, so 'work' survives.
  expect(addCriteria(result, 'ZONE', { list: [] })).toEqual({ result, error });
  expect(removeCriteria(result, 'ZONE').result?.criteria).toHaveLength(1);
  // Removing a kind that isn't there is no error, but removing from an empty filter is.
  expect(removeCriteria(result, 'TAG')).toEqual({ result });
  expect(removeCriteria({}, 'TAG')).toEqual({ result: {}, error });
});

test('a stored filter that names something deleted says so', () => {
  const state = stateWith({ tasks: treeOf({ lost: { inTrash: true } }), tags: [{ id: 'a' }] });
  const isStale = (type: string, value: CriterionValue) =>
    checkValidityOfFilterObject(state, { criteria: [{ type, value }] }) !== undefined;
  expect(isStale('TAG', { list: ['a'] })).toBe(false);
  expect(isStale('TAG', { list: ['a', 'b'] })).toBe(true);
  // While tags are unconfirmed, an id that the state lacks is kept: 'b' stays here, though the
  // same state without this flag calls it stale.
  const firestore = { ...state.firestore, unconfirmed: { tags: true } };
  expect(keepExistingIds({ ...state, firestore }, 'TAG', ['a', 'b'])).toEqual(['a', 'b']);
  // 'root' passes although the test sets up no task of that name, while 'lost' fails because it is
  // in the trash.
  expect(isStale('PARENT', { string: 'root' })).toBe(false);
  expect(isStale('PARENT', { string: 'lost' })).toBe(true);
});

test('the editor reads a criterion, and takes over a range to the end of its last day', () => {
  const filter = { criteria: [{ type: 'TAG', value: { list: ['a'], string: 'AND' } }] };
  const empty = { number: null, boolean: null, lowerBound: null, upperBound: null };
  const tags = { type: 'TAG', list: ['a'], string: 'AND', exist: true, ...empty };
  expect(getSelectedFilterValues(filter, 'TAG')).toEqual(tags);
  // `toStrictEqual` also rejects keys that hold undefined, so without a criterion the record has
  // just these three.
  expect(getSelectedFilterValues(null, 'TAG')).toStrictEqual({ type: 'TAG', list: [], exist: false });

  const dispatch = vi.fn();
  // TAG takes no date range, so this call must dispatch nothing. The single recorded call belongs
  // to the next line.
  applyAbsoluteDateRange('TAG', '2025-03-29', '2025-03-30', dispatch);
  applyAbsoluteDateRange('SCHEDULE_DUE', '2025-03-29', '2025-03-30', dispatch);
  // The first day begins at UTC+1 and the last one ends at UTC+2, so the two days span 47 hours,
  // less a millisecond.
  const payload = {
    string: 'ABSOLUTE',
    lowerBound: Date.parse('2025-03-28T23:00:00Z'),
    upperBound: Date.parse('2025-03-30T21:59:59.999Z'),
  };
  expect(dispatch.mock.calls).toEqual([[{ type: 'DUE_DATE_DATE_RANGE', payload }]]);
});

// A formatted duration ends in a space, which is why two spaces stand before the dash and one at
// the end.
test.each([
  [{ lowerBound: 30, upperBound: 120 }, '30 min  - 2 hrs '],
  [{ lowerBound: 90, upperBound: null }, 'Greater than or equal: 1 hr 30 min '],
  [{ lowerBound: null, upperBound: 60 }, 'Less than or equal: 1 hr '],
  [{ lowerBound: 0, upperBound: 0 }, '0 min  - 0 min '],
  [null, null],
])('the duration %o reads "%s"', (value, text) => {
  expect(durationChipTextValue(value)).toBe(text);
});
