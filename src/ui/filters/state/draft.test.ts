import { describe, expect, test } from 'vitest';
import { getInitialColorObj } from '@/core/colors';
import type { AdvancedFilter, Criterion, CriterionValue } from '@/core/documents';
import { criterionRecords } from '@/data/filters/editorActions';
import {
  choose,
  type Draft,
  getChanges,
  hasUserChangedFilter,
  isSaveActive,
  openDraft,
  setColor,
  setIds,
  takeStoredVersion,
  takeTypedTexts,
} from './draft';
import { advancedFilterEditorReducer, type FieldAction, getStateOfFilter } from './editorState';

const criteriaOf = (values: Record<string, CriterionValue>): Criterion[] =>
  Object.entries(values).map(([type, value]) => ({ type, value }));
const valuesOf = ({ filter }: Draft) =>
  Object.fromEntries((filter.criteria ?? []).map(({ type, value }) => [type, value]));
const stored = (values: Record<string, CriterionValue>, fields = {}): AdvancedFilter => ({
  id: 'f',
  name: 'Errands',
  criteria: criteriaOf(values),
  ...fields,
});
const chosen = (draft: Draft, ...actions: FieldAction[]) => actions.reduce(choose, draft);
const PARENT = { string: 'root' };
const fresh = openDraft(null, 'root');

describe('the record', () => {
  test('keeps each criterion under a name of its own', () => {
    const names = criterionRecords.flatMap(({ field, action }) => [field, `action ${action}`]);
    expect(names).toEqual([...new Set(names)]);
  });

  test.each([
    { from: 'OR', to: 'AND' },
    { from: 'AND', to: 'OR' },
    { from: undefined, to: 'OR' },
  ])('toggles the operation $from to $to', ({ from, to }) => {
    const state = { tagOperation: from, timeMapOperation: 'AND' };
    expect(advancedFilterEditorReducer(state, { type: 'TOGGLE_TAG_OPERATION' })).toEqual({
      ...state,
      tagOperation: to,
    });
  });

  test.each<[Record<string, CriterionValue>, object]>([
    [
      { COMPLETED: { boolean: false }, SECTION: { boolean: true } },
      { isCompleted: false, isSection: true },
    ],
    [{ STATUS: {} }, { selectedPlanStatus: null }],
    [{ LEAF: { boolean: true }, SCHEDULE_DUE: {} }, { isLeaf: true }],
    [{ DURATION: { lowerBound: 0 } }, { duration: { lowerBound: 0, upperBound: null } }],
    [{ SCHEDULE_PLAN: { string: 'TODAY', boolean: true } }, { planDateRange: { string: 'TODAY' } }],
    [
      {
        COMPLETED_IN: { string: 'PAST_X_DAYS', number: 7 },
        CREATED_IN: { string: 'ABSOLUTE', lowerBound: 0, upperBound: 9 },
      },
      {
        completedInRange: { string: 'PAST_X_DAYS', number: 7 },
        createdInDateRange: { string: 'ABSOLUTE', upperBound: 9 },
      },
    ],
  ])('loads %j', (values, fields) => {
    expect(getStateOfFilter(stored(values))).toStrictEqual({ sort: '', filterTitle: 'Errands', ...fields });
  });
});

describe('a new filter', () => {
  test('names the root only, and can be saved with a second criterion', () => {
    expect(fresh.filter).toStrictEqual({
      criteria: criteriaOf({ PARENT }),
      sort: 'TREE_ORDER',
      sortOrder: 'ASC',
      color: getInitialColorObj(),
    });
    expect(isSaveActive(fresh.filter)).toBe(false);
    expect(isSaveActive(chosen(fresh, { type: 'IS_LEAF', payload: false }).filter)).toBe(true);
  });

  const today = { string: 'TODAY' };
  test.each<[FieldAction['type'], FieldAction['payload'], string, CriterionValue]>([
    ['PLAN_STATUS', 'OVERDUE', 'STATUS', { string: 'OVERDUE' }],
    ['CASCADING_PLAN_TYPE', 'CASCADING', 'SCHEDULING_PLAN_TYPE', { string: 'CASCADING' }],
    ['IS_COMPLETED', false, 'COMPLETED', { boolean: false }],
    ['IS_TIME_BLOCKED', true, 'TIME_BLOCKED', { boolean: true }],
    ['IS_RECURRING', false, 'RECURRING', { boolean: false }],
    ['IS_DEPENDENT', true, 'DEPENDENT', { boolean: true }],
    ['IS_FAVORITE', true, 'FAVORITE', { boolean: true }],
    ['IS_LEAF', false, 'LEAF', { boolean: false }],
    ['DURATION', { lowerBound: 0, upperBound: null }, 'DURATION', { lowerBound: 0, upperBound: null }],
    // The database refuses a field that is there without a value.
    ['PLAN_DATE_RANGE', { ...today, boolean: undefined }, 'SCHEDULE_PLAN', today],
    ['BLOCKS_DATE_RANGE', today, 'SCHEDULE_BLOCKS', today],
    ['DUE_DATE_DATE_RANGE', today, 'SCHEDULE_DUE', today],
    ['COMPLETED_IN_DATE_RANGE', today, 'COMPLETED_IN', today],
    ['CREATED_IN_DATE_RANGE', today, 'CREATED_IN', today],
    ['UPDATED_IN_DATE_RANGE', today, 'UPDATED_IN', today],
  ])('%s sets and deletes its criterion', (type, payload, criterion, value) => {
    const draft = chosen(fresh, { type, payload });
    expect(valuesOf(draft)).toStrictEqual({ PARENT, [criterion]: value });
    expect(chosen(draft, { type, payload: null }).filter).toEqual(fresh.filter);
  });

  test('lists take their operation, and criteria stay sorted', () => {
    const picked = setIds(setIds(setIds(fresh, 'ZONE', ['z']), 'TAG', ['b', 'a']), 'TIME_MAP', ['m']);
    const draft = chosen(picked, { type: 'SET_TAG_OPERATION', payload: 'AND' });
    expect(draft.filter.criteria).toEqual(
      criteriaOf({
        PARENT,
        TAG: { string: 'AND', list: ['b', 'a'] },
        TIME_MAP: { string: 'OR', list: ['m'] },
        ZONE: { string: 'OR', list: ['z'] },
      }),
    );
    expect(valuesOf(setIds(draft, 'TAG', []))).not.toHaveProperty('TAG');
  });

  test('typed texts wait until they are taken, and an empty search is no criterion', () => {
    const typed = chosen(fresh, { type: 'SEARCH_KEYWORDS', payload: 'abc' }, { type: 'TITLE', payload: 'A' });
    expect(typed.filter).toBe(fresh.filter);
    const taken = takeTypedTexts(typed);
    expect([taken.filter.name, valuesOf(taken)]).toEqual(['A', { KEYWORDS: { string: 'abc' }, PARENT }]);
    expect(valuesOf(takeTypedTexts(chosen(taken, { type: 'SEARCH_KEYWORDS', payload: '' })))).toEqual({
      PARENT,
    });
  });

  test('a refused value leaves the former criterion', () => {
    const draft = chosen(fresh, { type: 'DURATION', payload: { lowerBound: 5 } });
    const refused = chosen(draft, { type: 'DURATION', payload: { lowerBound: null, upperBound: null } });
    expect(refused.filter).toBe(draft.filter);
    expect(refused.refusal).toEqual({ message: 'data integrity error.' });
  });
});

describe('a saved filter', () => {
  const values = {
    STATUS: { string: 'PLANNED' },
    PARENT,
    LATER_KIND: { number: 1 },
    LEAF: { boolean: true },
    SECTION: { boolean: true },
  };
  const opened = openDraft(stored(values), 'root');

  test('is unchanged whatever the order of its criteria, and after a change that was taken back', () => {
    expect(hasUserChangedFilter(opened)).toBe(false);
    const changed = chosen(opened, { type: 'PLAN_STATUS', payload: 'OVERDUE' });
    expect(hasUserChangedFilter(changed)).toBe(true);
    expect(hasUserChangedFilter(chosen(changed, { type: 'PLAN_STATUS', payload: 'PLANNED' }))).toBe(false);
    expect(hasUserChangedFilter(chosen(opened, { type: 'SEARCH_KEYWORDS', payload: 'a' }))).toBe(true);
  });

  test('hands over only what changed, with the criteria that have no control', () => {
    expect(getChanges(takeTypedTexts(chosen(opened, { type: 'TITLE', payload: 'B' })))).toEqual({
      name: 'B',
    });
    const { LEAF: _, ...others } = values;
    expect(valuesOf(chosen(opened, { type: 'IS_LEAF', payload: null }))).toEqual(others);
  });

  test('a new version keeps the edits and takes the rest', () => {
    const color = { bg: '#111', fg: '#222', sb: '#333' };
    const edited = chosen(
      setColor(opened, color),
      { type: 'PLAN_STATUS', payload: 'OVERDUE' },
      { type: 'IS_LEAF', payload: null },
      { type: 'SEARCH_KEYWORDS', payload: 'half a wo' },
    );
    expect(takeStoredVersion(edited, stored(values))).toBe(edited);

    const theirs = {
      STATUS: { string: 'SCHEDULED' },
      PARENT,
      LEAF: { boolean: true },
      FAVORITE: { boolean: true },
    };
    const merged = takeStoredVersion(edited, stored(theirs, { name: 'Theirs', color: null, updatedAt: 2 }));
    expect(valuesOf(merged)).toEqual({
      FAVORITE: { boolean: true },
      KEYWORDS: { string: 'half a wo' },
      PARENT,
      STATUS: { string: 'OVERDUE' },
    });
    expect(merged.state).toMatchObject({ filterTitle: 'Theirs', searchKeywords: 'half a wo' });
    expect(getChanges(merged)).toEqual({ color, criteria: merged.filter.criteria });
  });
});
