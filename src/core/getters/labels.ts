/*
 * Budget reads; one without a `color` gives undefined for `color.bg`.
 */
import type { Budget } from '@/core/documents';
import { gettersOf } from './field';

const zone = gettersOf<Budget | null | undefined>();

export const getBudgetName = zone('name');
export const getBudgetBgColor = zone('color.bg');
