/*
 * Picks the default among priority levels and orders levels by number, lowest first.
 */
import type { PriorityLevel } from '@/core/documents';

/**
 * Where several levels are marked as default, the first in the list counts.
 */
export const getDefaultPrioritization = (levels: readonly PriorityLevel[]): PriorityLevel | null =>
  levels.find((level) => level.isDefault) ?? null;

export const findDefaultLevel = (levels: readonly PriorityLevel[]): number | undefined =>
  getDefaultPrioritization(levels)?.priorityLevel;

export const sortWithPriorityLevel = (a: PriorityLevel, b: PriorityLevel): number =>
  a.priorityLevel - b.priorityLevel;
