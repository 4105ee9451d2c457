/*
 * Reads a filter's id and name; a stored null name stays null.
 */
import type { AdvancedFilter } from '@/core/documents';
import { gettersOf } from './field';

const field = gettersOf<AdvancedFilter | null | undefined>();

export const getAdvancedFilterId = field('id');
export const getAdvancedFilterName = field('name', '');
