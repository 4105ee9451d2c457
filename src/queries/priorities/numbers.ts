import type { Task } from '@/core/documents';
import { getCreatedAt } from '@/core/getters/createdAt';
import type { Timestamp } from '@/platform/documents/types';

/**
 * One number orders all tasks, the lowest first: its first digit is the priority level, 1 to 9, and the other
 * 13 digits are the place within the level. A time in milliseconds has 13 digits too, and gives a new number
 * its place.
 */
const levelSize = 10 ** 13;

/** The two bounds of a level, neither of which is a number of the level itself. */
export const getStartNumberOfPriorityLevel = (level: number): number => level * levelSize;
export const getEndNumberOfPriorityLevel = (level: number): number => (level + 1) * levelSize - 1;

export const isInLevel = (priority: number | null | undefined, level: number): boolean =>
  (priority ?? 0) > getStartNumberOfPriorityLevel(level) &&
  (priority ?? 0) < getEndNumberOfPriorityLevel(level);

export function getPriorityWithCreationDate(
  level: number | null | undefined,
  timestamp: Timestamp | null | undefined,
): number | undefined {
  if (!level || !timestamp) return undefined;
  return getStartNumberOfPriorityLevel(level) + timestamp.toDate().getTime();
}

/**
 * The number by which the task is ordered: its own, else its ancestor's, else the one it was ordered by so far.
 * A task without any gets one in the default level.
 */
export function getEffectivePriority(
  task: Pick<Task, 'zentConfig' | 'inheritedConfigs' | 'priority' | 'createdAt'>,
  defaultLevel: number | null | undefined,
): number | undefined {
  const known = task.zentConfig?.priority || task.inheritedConfigs?.priority || task.priority;
  if (known || !defaultLevel) return known || undefined;
  return getStartNumberOfPriorityLevel(defaultLevel) + (getCreatedAt(task)?.getTime() ?? Date.now());
}

export const getLevelOfNumber = (priority: number): number => Number(String(priority).charAt(0));

/** The same place in another level. */
export function moveToLevel(priority: number, level: number): number {
  return level >= 1 && level <= 9 ? Number(`${level}${String(priority).slice(1)}`) : priority;
}
