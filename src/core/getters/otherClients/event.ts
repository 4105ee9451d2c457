/*
 * Reads single fields of a calendar event without defaults: a missing event and a missing field
 * both give undefined, while a stored null, false or 0 comes back unchanged.
 */
import type { CalendarEvent } from '@/core/documents';
import { gettersOf } from '@/core/getters/field';

const field = gettersOf<CalendarEvent | null | undefined>();

export const getEventId = field('id');
export const getEventName = field('name');
export const getEventType = field('type');
export const getEventEnd = field('end');
export const getEventAllDay = field('allDay');
export const getEventDuration = field('duration');
export const getEventTaskId = field('taskId');
export const getEventPlanId = field('planId');
export const getEventSessionId = field('sessionId');
export const getEventParentName = field('parentName');
export const getEventPinned = field('pinned');
export const getEventTemp = field('temp');
export const getEventTimeBlocked = field('timeBlocked');
export const getEventDontShowOnCalendar = field('dontShowOnCalendar');
export const getEventHyperlink = field('hyperlink');
export const getEventUpdatedAt = field('updatedAt');
/**
 * The path is walked one step at a time, so an event whose `color` is null or absent gives
 * undefined instead of throwing.
 */
export const getEventBgColor = field('color.bg');
export const getEventSbColor = field('color.sb');
export const getEventFgColor = field('color.fg');
