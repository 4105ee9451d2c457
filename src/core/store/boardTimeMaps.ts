/*
 * Counts each card once per time map, going by its own ids, else the inherited ones, else the
 * account's default.
 */
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ApplicationState } from './state';

/** How many cards of the priority board relate to each time map. */
export function getBoardTimeMaps(
  board: ApplicationState['priorityMap'] = {},
): ApplicationState['boardTimeMaps'] {
  const counts: Record<string, number> = {};
  for (const card of Object.values(board).flat()) {
    const { zentConfig, inheritedConfigs } = 'task' in card ? card.task : card;
    // An empty list is no choice: own [] with inherited ['a'] gives ['a'].
    const chosen = [zentConfig?.timeMapIds, inheritedConfigs?.timeMapIds].find((ids) => ids?.length);
    const { defaultTimeMapId } = ShareCodeValues;
    for (const id of new Set(chosen ?? (defaultTimeMapId ? [defaultTimeMapId] : []))) {
      counts[id] = (counts[id] ?? 0) + 1;
    }
  }
  return counts;
}
