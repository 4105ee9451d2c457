import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ONE_DAY } from '@/core/dates';
import type { Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ToggleFilter } from '@/core/store/state';
import { CompleteOption, PlanOption, SessionStatus, ViewFilter, ZoneOption } from '@/core/vocabulary';
import { hasToggleCondition } from './events';
import { doTaskFilter, hasCompletedToggleCondition, hasSessionCompletedToggleCondition } from './views';

const now = Date.UTC(2025, 2, 5, 12);
beforeEach(() => {
  vi.useFakeTimers({ now });
});
afterEach(() => {
  vi.useRealTimers();
});

const toggleFilter = (completeOption: CompleteOption): ToggleFilter => ({
  planOption: PlanOption.SHOW_ALL,
  completeOption,
  zoneOption: ZoneOption.DONT_HIGHLIGHT_ZONE,
});

test.each([
  { completedAt: now - ONE_DAY, task: false, session: false, event: false },
  { completedAt: now - ONE_DAY + 1, task: true, session: true, event: true },
  { completedAt: null, task: false, session: true, event: true },
  { completedAt: Number.MAX_VALUE, task: false, session: true, event: true },
])('what was completed at $completedAt still shows: $task, $session, $event', ({ completedAt, ...shows }) => {
  const filter = toggleFilter(CompleteOption.HIDE_OLD_COMPLETED);
  const task = { id: 'a', inheritedConfigs: { completed: true }, completedAt };
  const session = { status: SessionStatus.COMPLETED, statusChangedAt: completedAt };
  expect({
    task: hasCompletedToggleCondition(task, filter),
    session: hasSessionCompletedToggleCondition(session, filter),
    event: hasToggleCondition({ completed: true, completedAt }, filter),
  }).toEqual(shows);
  expect(hasCompletedToggleCondition(task, toggleFilter(CompleteOption.HIDE_ALL_COMPLETED))).toBe(false);
  expect(hasCompletedToggleCondition(task, toggleFilter(CompleteOption.SHOW_ALL))).toBe(true);
});

test('each view lists its own tasks', () => {
  const hot = { schedulingOutcome: { hot: true } };
  const tasks: Task[] = [
    { id: 'plain', name: 'Plain' },
    { id: 'hot', ...hot },
    { id: 'dismissed', schedulingOutcome: { hot: true, dismiss: true } },
    { id: 'trashed', name: 'Old', inTrash: true, ...hot },
    { id: 'below', name: 'Below', parent: 'trashed', inheritedConfigs: { inTrash: true } },
    { id: 'void', inTrash: true },
    { id: 'done', zentConfig: { completed: true }, ...hot },
  ];
  const state = stateWith({ tasks });
  const list = (view: ViewFilter) =>
    doTaskFilter(null, view, state, toggleFilter(CompleteOption.HIDE_ALL_COMPLETED)).filteredTasks.map(
      ({ id }) => id,
    );
  ShareCodeValues.keepFilteredData = true;
  expect({
    today: list(ViewFilter.TODAY),
    trash: list(ViewFilter.TRASH),
    suggestions: list(ViewFilter.SUGGESTION),
    tree: list(ViewFilter.TREE),
  }).toEqual({
    today: ['plain', 'hot', 'dismissed'],
    trash: ['trashed'],
    suggestions: ['hot'],
    tree: [],
  });
  expect(ShareCodeValues.keepFilteredData).toBe(false);
});
