/*
 * Makes getters for single values of a suggestion row, each from a path such as 'event.id', with
 * one factory typed by a Row that extends the stored list row.
 */
import type { SessionException } from '@/core/documents';
import { gettersOf } from '@/core/getters/field';
import type { ListRow } from '@/core/store/state';

/** What a suggestion can carry, here or in the agenda. */
interface Row extends Omit<ListRow, 'session'> {
  /**
   * Replaces the session type left out above, so that a partial session exception fits too.
   */
  readonly session?: Partial<SessionException> | ListRow['session'];
  readonly duration?: number | null;
  readonly suggestionEdited?: boolean;
  readonly suggestionStatusOrder?: number | null;
  readonly hasCompetitor?: boolean;
  readonly triage?: boolean;
  readonly showDatePicker?: boolean;
}

const field = gettersOf<Row>();

export const getEventId = field('event.id');
export const getSessionStart = field('session.sessionId.start');
/**
 * Reads sessionProps, where getSessionId of the row getters reads session. Rows from
 * useSuggestionData carry the same object under both.
 */
export const getSessionIdFromItem = field('sessionProps.sessionId');
export const getDurationId = field('duration');
export const getSuggestionEdited = field('suggestionEdited');
export const getSuggestionStatusOrder = field('suggestionStatusOrder');
export const getHasCompetitor = field('hasCompetitor');
export const getTriage = field('triage');
export const getShowDatePicker = field('showDatePicker');
