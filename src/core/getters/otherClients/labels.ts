/*
 * Reads fields of budgets, time maps and tags through three getter makers, one per document type,
 * so that each path is checked against the type it reads. Without defaults, a missing document and
 * a missing field look the same: both give undefined.
 */
import type { Budget, Tag, TimeMap } from '@/core/documents';
import { gettersOf } from '@/core/getters/field';

const zone = gettersOf<Budget | null | undefined>();

export const getBudgetId = zone('id');
export const getBudgetSbColor = zone('color.sb');
export const getBudgetFgColor = zone('color.fg');

const timeMap = gettersOf<TimeMap | null | undefined>();

export const getTimeMapId = timeMap('id');
export const getTimeMapName = timeMap('name');
export const getTimeMapBgColor = timeMap('color.bg');
export const getTimeMapSbColor = timeMap('color.sb');
export const getTimeMapFgColor = timeMap('color.fg');

const tag = gettersOf<Tag | null | undefined>();

export const getTagId = tag('id');
export const getTagName = tag('name');
export const getTagBgColor = tag('color.bg');
export const getTagSbColor = tag('color.sb');
export const getTagFgColor = tag('color.fg');
