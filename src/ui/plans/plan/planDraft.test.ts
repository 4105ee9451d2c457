import { afterAll, expect, test, vi } from 'vitest';
import { getMomentForDate as at } from '@/core/dates';
import type { Plan } from '@/core/documents';
import { applyChoice, getDateTexts, getDraftOf, getPlanFault, type PlanDraft, removeTag } from './planDraft';

vi.setSystemTime('2026-03-02T10:00:00');
afterAll(() => vi.useRealTimers());

const dated: Plan = { id: 'p', type: 'DYNAMIC', start: '2026-03-03', end: '2026-03-10T15:00:00' };
const fixed: Plan = { id: 'p', type: 'FIXED', start: '2026-03-03T09:00:00', end: '2026-03-03T10:00:00' };
const newStart = (draft: PlanDraft) => applyChoice(draft, { start: at('2026-03-05') }, 'HAS_DATED_PLAN');

test.each<[string, Plan, (draft: PlanDraft) => PlanDraft, unknown[]]>([
  ['nothing', fixed, (draft) => draft, ['HAS_FIXED_PLAN', fixed.start, fixed.end]],
  ['a new start', dated, newStart, ['HAS_DATED_PLAN', '2026-03-05', dated.end]],
  [
    'an end with a time, then a new start',
    dated,
    (draft) => newStart(applyChoice(draft, { end: at('2026-03-12T17:30:00') }, 'HAS_DATED_PLAN', true)),
    ['HAS_DATED_PLAN', '2026-03-05', '2026-03-12T17:30:00'],
  ],
  [
    'a day in place of a fixed time',
    fixed,
    (draft) => applyChoice(draft, { end: at('2026-03-12').endOf('day') }, 'HAS_DATED_PLAN'),
    ['HAS_DATED_PLAN', '2026-03-03', '2026-03-12'],
  ],
  ['the end removed', dated, (draft) => removeTag(draft, 'end'), ['HAS_START_ONLY_PLAN', '2026-03-03', null]],
  [
    'the start removed',
    dated,
    (draft) => removeTag(draft, 'start'),
    ['HAS_DATED_PLAN', '2026-03-02', dated.end],
  ],
  ['the fixed time removed', fixed, (draft) => removeTag(draft, 'start'), [null, null, null]],
])('what is saved after %s', (_name, plan, edit, saved) => {
  const draft = edit(getDraftOf(plan));
  expect([draft.kind, ...getDateTexts(draft, plan)]).toEqual(saved);
});

test('the end that the editor shows is saved when the plan was deleted meanwhile', () => {
  expect(getDateTexts(newStart(getDraftOf(dated)), undefined)).toEqual(['2026-03-05', dated.end]);
});

test.each<[Partial<Plan>, string]>([
  [{ start: '2026-13-45' }, 'Start date is invalid!'],
  [{ end: 'soon' }, 'Completion date is invalid!'],
  [{ type: 'DUE_DATE' }, 'DATA_INCONSISTENCY'],
])('a plan with %j is not opened', (fields, message) => {
  expect(getPlanFault({ ...dated, ...fields })).toBe(message);
});
