/*
 * Two reads off a calendar event, both undefined when the event is missing.
 */
import type { CalendarEvent } from '@/core/documents';
import { gettersOf } from './field';

const field = gettersOf<CalendarEvent | null | undefined>();

export const getEventStart = field('start');
export const getEventCompleted = field('completed');
