import { shallowEqual, useSelector } from 'react-redux';
import { noEntries } from '@/core/getters/field';
import { getDetailedSnippetTimeMapIds } from '@/core/getters/taskDetail';
import { getSelectedByIds } from '@/core/selectors';
import type { DetailSnippetProps, RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';

/** The tags, time maps and zone that a task's view model names. */
export function useLabels(detail: DetailSnippetProps) {
  const { zone, ...labels } = useSelector(({ firestore: { data } }: RootState) => {
    const zoneId = detail.budgetZoneId?.value;
    return {
      tags: getSelectedByIds(detail.tagIds, data.tags),
      timeMaps: getSelectedByIds(getDetailedSnippetTimeMapIds(detail), data.timemaps),
      zone: zoneId ? data.budgets?.[zoneId] : undefined,
      /** The user has any. */
      hasZone: !isObjectEmpty(data.budgets ?? noEntries),
    };
  }, shallowEqual);
  return { ...labels, zones: zone ? [zone] : [] };
}
