import type { PriorityLevel, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { ChangeSet } from '@/model/changes/changes';
import { withChanges } from '@/queries/index/workingState';
import { getEffectivePriority } from '@/queries/priorities/numbers';
import { getTaskList } from '@/queries/tasks';
import { user } from './plans';
import { stateWith } from './state';
import { type OwnFields, settle, treeOf } from './tree';

/** The priority number with this level and this place in it. */
export const at = (level: number, place: number): number => level * 1e13 + place;

/** The fields of a task that has the number itself, and a plan. */
export const numbered = (priority: number, fields: OwnFields = {}): OwnFields => ({
  ...fields,
  zentConfig: { plans: ['plan'], priority, ...fields.zentConfig },
});

export const levelsOf = (...levels: readonly number[]): PriorityLevel[] =>
  levels.map((level) => ({
    name: `L${level}`,
    priorityLevel: level,
    ...(level === 3 && { isDefault: true }),
  }));

interface Others extends Omit<Parameters<typeof stateWith>[0], 'tasks'> {
  readonly levels?: readonly PriorityLevel[];
  readonly rootPriority?: number;
}

/** Levels 1 to 3, the last of them the default. Each task is ordered by the number that a write would give it. */
export function stateOf(
  fields: Readonly<Record<string, OwnFields>>,
  { levels = levelsOf(1, 2, 3), rootPriority, ...documents }: Others = {},
): RootState {
  const tree = treeOf(fields).map((task) =>
    task.isRoot ? { ...task, zentConfig: { priority: rootPriority } } : task,
  );
  const tasks = settle(tree).map((task): Task => ({ ...task, priority: getEffectivePriority(task, null) }));
  const state = stateWith({ tasks, ...documents });
  return {
    ...state,
    authReducer: { ...state.authReducer, user: { ...user, rootNode: 'root', inboxNode: 'inbox' } },
    applicationReducer: { ...state.applicationReducer, priorityMasterList: levels },
  };
}

/** By task id, the numbers that are others once the changes are written. */
export function getNewNumbers(
  state: RootState,
  changes: ChangeSet | undefined,
): Record<string, number | undefined> {
  const before = new Map(getTaskList(state).map(({ id, priority }) => [id, priority]));
  const after = getTaskList(withChanges(state, changes ?? {})).map(
    (task) => [task.id, getEffectivePriority(task, null)] as const,
  );
  return Object.fromEntries(after.filter(([id, priority]) => before.get(id) !== priority));
}
