/*
 * Maintains the user's list of priority levels and keeps the task numbers in step with it. Each
 * operation reads the state and returns a change set, without storing anything itself; refusals
 * come back as an error text. Level changes are written to the user document, while tasks are
 * renumbered through `updatePriorities`. A change of default also moves the root, whose number
 * reaches the tasks that have none of their own.
 */
import type { ColorObject, PriorityLevel, Task, User } from '@/core/documents';
import { getDefaultPriorityLevel, getPriorityMasterList, getRootNodeId, getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { removeEmpty } from '@/core/utils';
import {
  addChangeSets,
  type ChangeSet,
  type Changes,
  createUpdateObject,
  mergeChanges,
  type ServiceTexts,
} from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import type { Documents } from '@/platform/documents/types';
import { calculatePriorityAfterUpdatingPriorityLevel } from '@/queries/priorities/items';
import { findDefaultLevel, sortWithPriorityLevel } from '@/queries/priorities/levels';
import { isInLevel, moveToLevel } from '@/queries/priorities/numbers';
import { getTasksWithSpecialPriority } from '@/queries/priorities/tasks';
import { hasDefaultPriority } from '@/queries/settings';
import { find, getTaskList } from '@/queries/tasks';
import { type Numbering, updatePriorities } from './writes';

/** A level is one digit of a priority number. */
const HIGHEST_LEVEL = 9;
const LONGEST_NAME = 4;

const refusal = { error: ServiceMessages.errorDataIntegrity } as const;

/**
 * Returns null for a valid name. `Soon` with four characters passes, while `Later`, an empty name
 * and null are refused.
 */
export const getErrorRelatedToNameOfPriority = ({
  name,
}: {
  readonly name?: string | null;
}): string | null => (name && name.length <= LONGEST_NAME ? null : ServiceMessages.errorDataIntegrity);

const getSortedLevels = (state: RootState) => getPriorityMasterList(state).sort(sortWithPriorityLevel);

/**
 * Replaces the whole level list, so callers must pass every level that is to stay. Without a
 * default level the scheduling preferences are left out of the change; with one, the other
 * preferences are copied along because the object is written as a whole.
 */
function writeLevels(
  state: RootState,
  priorityLevels: readonly PriorityLevel[],
  defaultPriorityLevel?: number,
): ChangeSet {
  const user = getUser(state);
  // With no user there is no document to write to, so the change set is empty.
  if (!user) return {};
  const changes: Partial<User> = {
    priorityLevels,
    ...(defaultPriorityLevel && { schedulingPrefs: { ...user.schedulingPrefs, defaultPriorityLevel } }),
  };
  return { users: { [user.id]: createUpdateObject(user, changes, 'UPDATE') } };
}

/**
 * Only the level changes and the place within it stays: place 7 of level 1 becomes place 7 of
 * level 3.
 */
const moveTasks = (tasks: readonly Task[], level: number): Numbering[] =>
  tasks.map((task) => [task, calculatePriorityAfterUpdatingPriorityLevel(task, level)]);

function moveRoot(state: RootState, level: number): Numbering[] {
  const root = find(getRootNodeId(state), state);
  return root ? moveTasks([root], level) : [];
}

/** The default level reaches the tasks through the root's number. */
export const findRootAndUpdateDefaultPriority = (
  state: RootState,
  documents: Documents,
  level: number,
): Changes<Task> => updatePriorities(state, documents, moveRoot(state, level)).tasks ?? {};

/** Numbers the levels 1, 2, 3 and so on in the given order, and their tasks with them. */
export function sweep(
  state: RootState,
  documents: Documents,
  levels: readonly PriorityLevel[] = [],
  newLevel?: Omit<PriorityLevel, 'priorityLevel'>,
): ChangeSet {
  // The position in the list decides the number, whatever number a level had before. The new level
  // comes last, so levels 3 and 9 plus a new one become 1, 2 and 3.
  const swept = [...levels, ...(newLevel ? [newLevel] : [])].map((level, index) => ({
    ...level,
    priorityLevel: index + 1,
  }));
  const newDefault = findDefaultLevel(swept);
  // Compared with the stored list, because the root has to move only if the default's number
  // changes.
  const isNewDefault = newDefault && newDefault !== findDefaultLevel(getPriorityMasterList(state));
  // The levels passed in must still carry their old numbers, since these find the tasks to move.
  // All tasks are looked up in the unchanged state before anything is written, so levels 1 and 3
  // can trade places without their tasks mixing.
  const moves = levels.flatMap(({ priorityLevel }, index) =>
    priorityLevel === index + 1
      ? []
      : moveTasks(getTasksWithSpecialPriority(state, priorityLevel), index + 1),
  );
  return addChangeSets(
    updatePriorities(state, documents, [...(isNewDefault ? moveRoot(state, newDefault) : []), ...moves]),
    writeLevels(state, swept, newDefault),
  );
}

export const dragAndDropInMasterList = (
  state: RootState,
  documents: Documents,
  levels: readonly PriorityLevel[],
) => sweep(state, documents, levels);

/** Behind the last level. `newPriority` is the new one where the others could keep their numbers. */
export function addPriorityToMasterList(
  state: RootState,
  documents: Documents,
  name: string,
): ChangeSet & ServiceTexts & { readonly newPriority?: PriorityLevel } {
  const levels = getSortedLevels(state);
  const last = levels.at(-1);
  // The list is empty only until the user's document has arrived, and a write would replace the stored one.
  if (!last || levels.length >= HIGHEST_LEVEL || getErrorRelatedToNameOfPriority({ name })) return refusal;
  // Fewer than nine levels with the last at 9 means there is a gap, and renumbering closes it to
  // make room. This result has no `newPriority`, as other levels may have changed too.
  if (last.priorityLevel >= HIGHEST_LEVEL) return sweep(state, documents, levels, { name });
  const newPriority = { name, priorityLevel: last.priorityLevel + 1 };
  return { ...writeLevels(state, [...levels, newPriority]), newPriority };
}

/** The tasks of the level follow their ancestors from now on, or else move to the default level. */
export function removePriorityFromMasterList(
  state: RootState,
  documents: Documents,
  level: number,
): ChangeSet & ServiceTexts {
  const levels = getSortedLevels(state);
  if (!Number.isFinite(level) || level > HIGHEST_LEVEL || levels.length === 0) return refusal;
  const defaultLevel = findDefaultLevel(levels) ?? getDefaultPriorityLevel(state);
  // The default can't go, because the tasks left without a number need a level to move to.
  if (level === defaultLevel) return { error: ServiceMessages.errorDeleteForDefaultPriority };

  // Null takes the task's own number away, so that it can inherit again.
  const numbers = getTasksWithSpecialPriority(state, level).map((task): Numbering => [task, null]);
  const { tasks = {} } = updatePriorities(state, documents, numbers);
  const leftBehind = getTaskList(state).flatMap((task) => {
    // Looks at each task as it will be after the removal. One that has received an ancestor's
    // number needs no more help.
    const after = mergeChanges(task, tasks[task.id]?.changes ?? {});
    // What remains are tasks that were in the removed level and would now have just the default
    // priority, such as those below a parent that passes nothing on.
    if (!task.priority || !isInLevel(task.priority, level) || !hasDefaultPriority(after)) return [];
    // Place 8 of level 2 becomes place 8 of level 3 if that is the default, so the order among
    // these tasks is kept.
    const priority = moveToLevel(task.priority, defaultLevel);
    return [[task.id, createUpdateObject<Task>(task, { priority }, 'UPDATE')] as const];
  });
  // The other levels keep their numbers: removing 2 from 1, 2, 3 leaves 1 and 3.
  const remaining = levels.filter(({ priorityLevel }) => priorityLevel !== level);
  return addChangeSets({ tasks }, { tasks: Object.fromEntries(leftBehind) }, writeLevels(state, remaining));
}

/** A colour or a long name that is not given is cleared. */
export interface LevelEdit {
  readonly name: string;
  readonly isDefault?: boolean | undefined;
  readonly color?: ColorObject | undefined;
  readonly longName?: string | undefined;
}

/** The default is moved by making another level the default. Switching it off is refused, but the rest is kept. */
export function updatePriorityInMasterList(
  state: RootState,
  documents: Documents,
  level: number,
  { name, isDefault, color, longName }: LevelEdit,
): ChangeSet &
  ServiceTexts & { readonly defaultPriorityLevel?: number; readonly needToRefreshKanbanBoard?: boolean } {
  const levels = getPriorityMasterList(state);
  const formerDefault = findDefaultLevel(levels);
  if (!formerDefault) return refusal;
  const target = levels.find(({ priorityLevel }) => priorityLevel === level);
  // An invalid name leaves nothing to edit, so the list is written back as it was and the default
  // stays put.
  const edited = getErrorRelatedToNameOfPriority({ name }) ? undefined : target;
  const isRefused = edited !== target || (level === formerDefault && isDefault === false);
  const movesDefault = Boolean(edited && isDefault && level !== formerDefault);
  const defaultPriorityLevel = movesDefault ? level : formerDefault;

  const priorityLevels = levels.map((stored) => {
    // Compares by identity, which works because `edited` was taken from this same list. The former
    // default loses its flag in the same pass that sets the new one, so the two are never both
    // marked.
    if (stored !== edited) return movesDefault && stored.isDefault ? { ...stored, isDefault: false } : stored;
    // Colour and long name overwrite the stored values even when undefined, and `removeEmpty` then
    // drops them. Callers must pass the current values to keep them.
    return removeEmpty({ ...stored, name, color, longName, ...(movesDefault && { isDefault: true }) });
  });
  // The error is added beside the changes and doesn't replace them, so a caller has to apply the
  // changes even when an error is present.
  return {
    tasks: movesDefault ? findRootAndUpdateDefaultPriority(state, documents, level) : {},
    ...writeLevels(state, priorityLevels, defaultPriorityLevel),
    ...(isRefused && refusal),
    defaultPriorityLevel,
    needToRefreshKanbanBoard: movesDefault,
  };
}
