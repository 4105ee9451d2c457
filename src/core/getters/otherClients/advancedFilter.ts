/*
 * Reads further fields of a filter. Only the sort falls back to '', and a stored null sort stays
 * null.
 */
import type { AdvancedFilter } from '@/core/documents';
import { gettersOf } from '@/core/getters/field';

const field = gettersOf<AdvancedFilter | null | undefined>();

export const getAdvancedFilterSbColor = field('color.sb');
export const getAdvancedFilterSort = field('sort', '');
export const getAdvancedFilterSortOrder = field('sortOrder');
export const getAdvancedFilterCriteria = field('criteria');
