/*
 * Checks which settings a parent passes to its subtasks, and what a task has to change when it
 * comes under another parent. The parents in the table start from the same full set of inherited
 * settings, so each case states only how its own fields alter that set.
 */
import { expect, test } from 'vitest';
import type { InheritedConfigs, Task } from '@/core/documents';
import {
  _getInheritedPropertiesFromParent,
  getInheritedConfigsFromOldAndNewPosition,
  type PassedSettings,
} from './inheritance';

const color = { bg: 'red', sb: 'red', fg: 'white' };
const noColor = { bg: '', sb: '', fg: '' };

/**
 * Gives the parent an inherited value for each setting, so that a lost or wrongly replaced one
 * shows up.
 */
const everything: InheritedConfigs = {
  plans: ['inherited'],
  dueDate: '2026-06-30',
  priority: 3e13,
  color,
  completed: false,
  completedAt: null,
  onHold: true,
  inTrash: false,
  timeBlocked: true,
  dontSchedule: true,
  sequential: true,
  sequentialOAAT: true,
  noBuffer: true,
  autoPostponeUnscheduled: true,
  autoPostponeMissed: true,
  dontIgnorePreferences: true,
  timeMapOperation: 'AND',
  mbl: 30,
  budgetZoneId: 'zone',
  timeMapIds: [],
};

/**
 * Null means that the parent withholds the setting. Colour, completion, hold, trash and zone are
 * not listed, because they pass through even then.
 */
const keptToItself: Partial<PassedSettings> = {
  plans: null,
  dueDate: null,
  priority: null,
  timeBlocked: null,
  dontSchedule: null,
  sequential: null,
  sequentialOAAT: null,
  noBuffer: null,
  autoPostponeUnscheduled: null,
  autoPostponeMissed: null,
  dontIgnorePreferences: null,
  timeMapOperation: null,
  mbl: null,
  timeMapIds: null,
};

// Empty lists, a null date and a priority of 0 count as not set, so the inherited values stay. A
// false does count for sequential and dontSchedule, but not for onHold, where the inherited true
// remains.
test.each<[name: string, own: Omit<Task, 'id'>, difference: Partial<PassedSettings>]>([
  ['nothing of its own', { zentConfig: { plans: [], timeMapIds: [], dueDate: null, priority: 0 } }, {}],
  [
    'settings of its own',
    {
      zentConfig: {
        plans: ['own'],
        dueDate: '2026-06-01',
        timeMapIds: ['map'],
        mbl: 15,
        budgetZoneId: 'own',
      },
    },
    { plans: ['own'], dueDate: '2026-06-01', timeMapIds: ['map'], mbl: 15, budgetZoneId: 'own' },
  ],
  [
    'a "no" of its own',
    { zentConfig: { sequential: false, dontSchedule: false, onHold: false } },
    { sequential: false, dontSchedule: false },
  ],
  ['a completion', { zentConfig: { completed: true, completedAt: 5 } }, { completed: true, completedAt: 5 }],
  ['a colour and a place in the trash', { color: noColor, inTrash: true }, { color: noColor, inTrash: true }],
  [
    'its inheritance switched off',
    { zentConfig: { noInheritance: true, dueDate: '2026-06-01' } },
    keptToItself,
  ],
  ['a fixed plan', { zentConfig: { hasFixedPlan: true, plans: ['own'] } }, keptToItself],
  ['two plans', { zentConfig: { plans: ['own', 'other'] } }, keptToItself],
])('a parent with %s', (_name, own, difference) => {
  const parent = { id: 'parent', inheritedConfigs: everything, ...own };
  expect(_getInheritedPropertiesFromParent(parent)).toEqual({ ...everything, ...difference });
});

test('a new place clears what came from the old one, and says nothing of the rest', () => {
  const task = {
    id: 'task',
    inheritedConfigs: { dueDate: '2026-06-30', plans: [], sequential: false, mbl: null },
  };
  const passed = _getInheritedPropertiesFromParent({ id: 'parent', zentConfig: { priority: 3e13 } });
  // The old date and the false are cleared to null, and the new priority is added. mbl is already
  // null and isn't mentioned, whereas plans is stated even though the task holds an empty list
  // already.
  expect(getInheritedConfigsFromOldAndNewPosition(task, passed)).toEqual({
    dueDate: null,
    plans: [],
    sequential: null,
    priority: 3e13,
  });
});
