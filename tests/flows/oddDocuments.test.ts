import { createListeningStore } from '@tests/support/database';
import { afterEach, expect, test, vi } from 'vitest';
import { Logger } from '@/core/logging/logger';
import { getAdvanceFilterById, getTaskById, getUser } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import { ViewFilter } from '@/core/vocabulary';
import * as loaders from '@/data/listeners/collections';
import { generateSessionIdsAndMergeWithRecurrenceInfo } from '@/model/recurrence/sessionList';
import { getTaskProps } from '@/model/views/rowProps';
import { getTaskPropsForDetailSnippet } from '@/model/views/taskDetail';
import { loadAdvanceFilter, searchAdvancedFilters } from '@/operations/filters';
import { getTimeMapTemplate } from '@/operations/timeMaps';
import { loadFilter } from '@/operations/views';
import type { DocumentFields, DocumentValue } from '@/platform/documents/types';
import { findPlan } from '@/queries/plans';
import { searchTasks } from '@/queries/search';
import { getTaskList } from '@/queries/tasks';

afterEach(() => void vi.useRealTimers());

const sessionId = { start: '2026-03-10', number: 1 };
const color = { bg: '#fff', sb: '#fff', fg: '#000' };
const schedulingOutcome = { status: 'UNSCHEDULED', hot: true, suggestedDate: '2026-03-12', competitors: [] };
const duration = { remainingTime: 30, completedTime: 0 };
const sound: Readonly<Record<string, Readonly<Record<string, DocumentFields>>>> = {
  tasks: {
    a: {
      ...{ name: 'A', parent: 'root', ancestors: ['root'], order: 1, completed: false, favorite: true },
      ...{ color, duration, schedulingOutcome, tagIds: ['t'], dependents: ['root'] },
      zentConfig: { plans: ['p'], recurringTask: true, dueDate: '2026-03-20', timeMapIds: ['m'] },
      inheritedConfigs: { plans: [], priority: 3e13 },
      dependencies: [{ entityType: 'TASK', entityId: 'root', type: 'AFTER' }],
      recurrenceInfo: { exceptions: [{ sessionId, duration, schedulingOutcome }], lastSession: sessionId },
    },
  },
  plans: {
    p: {
      ...{ taskId: 'a', type: 'DYNAMIC', start: '2026-03-01', end: null, duration, schedulingOutcome },
      recurrencePattern: { rule: 'FREQ=DAILY', optionType: 'DAILY', xTimes: 2, sessionWindow: 1 },
    },
  },
  events: {
    e: {
      type: 'DYNAMIC',
      name: 'A',
      taskId: 'a',
      planId: 'p',
      sessionId,
      color,
      start: '2026-03-10T09:00:00',
      end: '2026-03-10T10:00:00',
    },
  },
  timemaps: { m: { name: 'M', templates: [{ startYear: 2026, startWeek: 1, interval: 1, mon: null }] } },
  filters: { f: { name: 'F', sort: 'NAME', criteria: [{ type: 'KEYWORDS', value: { string: 'A' } }] } },
};
const oddValues: readonly DocumentValue[] = [null, 5, '', 'constructor', {}];

/** The value with one piece after the other replaced, at any depth. */
function spoil(value: DocumentValue): readonly DocumentValue[] {
  if (typeof value !== 'object' || value === null) return [];
  return Object.entries(value).flatMap(([key, piece]) =>
    [...oddValues, ...spoil(piece)].map((odd) =>
      Object.assign(Array.isArray(value) ? [] : {}, value, { [key]: odd }),
    ),
  );
}

function open() {
  vi.useFakeTimers({ now: Date.parse('2026-03-10T07:00:00Z') });
  const app = createListeningStore();
  const payload = { id: 'ann', rootNode: 'root', calendarSettings: { timezone: 'Europe/Berlin' } };
  app.dispatch({ type: ActionType.LOAD_USER_DATA_SUCCESS, payload });
  const { loadTasks, loadPlans, loadEvents, loadTimeMaps, loadFilters } = loaders;
  for (const load of [loadTasks, loadPlans, loadTimeMaps, loadFilters]) app.dispatch(load());
  app.dispatch(loadEvents(0));
  app.write({ tasks: { root: { isRoot: true, ancestors: [], completed: false } } });
  app.write(sound);
  return app;
}

function readEverything({ dispatch, getState }: ReturnType<typeof open>): void {
  for (const view of Object.values(ViewFilter)) dispatch(loadFilter(view));
  dispatch(loadAdvanceFilter('f'));
  dispatch(searchAdvancedFilters('F'));
  dispatch(getTimeMapTemplate('m', 2026, 11));
  const state = getState();
  searchTasks('A', state, 'ALL_TASKS');
  for (const task of getTaskList(state)) {
    getTaskProps(task, state);
    getTaskPropsForDetailSnippet(task.id, state);
    generateSessionIdsAndMergeWithRecurrenceInfo(task, findPlan('p', state), getUser(state));
  }
}

test.each(Object.keys(sound))(
  'nothing that is stored in %s makes a reader fail',
  (collection) => {
    const logError = vi.spyOn(Logger, 'logError').mockImplementation(() => {});
    const app = open();
    for (const [id, fields] of Object.entries(sound[collection] ?? {})) {
      for (const odd of spoil(fields) as readonly DocumentFields[]) {
        app.write({ [collection]: { [id]: odd } });
        try {
          readEverything(app);
        } catch (cause) {
          throw new Error(JSON.stringify(odd), { cause });
        }
      }
    }
    expect(logError.mock.calls.filter(([, , name]) => name === 'listener_result_failed')).toEqual([]);
  },
  60_000,
);

test.each(['constructor', '__proto__', 'toString'])('the id "%s" finds nothing', (id) => {
  for (const state of [open().getState(), createListeningStore().getState()]) {
    expect([getTaskById(state, id), getAdvanceFilterById(state, id), findPlan(id, state)]).toEqual([
      null,
      null,
      undefined,
    ]);
  }
});
