/*
 * Connects the event popup to the store: it decides whether the popup is open, which event it
 * shows and when it must close. With an event id it follows the stored event; without one it works
 * on a template held in local state. The content gets the event from here and reports back through
 * onClose.
 */
import { useCallback, useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { convertToValidDateTimeFormat, getStartAndEndOfCurrentSlot } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { closePopUp } from '@/core/popups/operations';
import { getPopUpEventId, getPopUpIsOpen, getSlotLength, getUser } from '@/core/selectors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { getEmptyDocId } from '@/core/uiState/actions';
import { EventType } from '@/core/vocabulary';
import { colorWithoutTask } from '@/model/events/edits';
import { findEvent } from '@/queries/events';
import { Sheet } from '@/ui/shell/popups/Sheet';
import { EventPopupContent } from './EventPopupContent';

/**
 * Names the popup for opening, reading and closing alike, so it must equal the name that
 * useRowActions opens.
 */
const key = 'EVENT_POPUPS';
/** Minutes, until the user's own settings have arrived. */
const FALLBACK_SLOT_LENGTH = 30;

/** Shows and edits one event. Opened without one, it makes a fixed block for the current slot. */
export function EventPopup() {
  const isOpen = useSelector((state: RootState) => getPopUpIsOpen(state, key));
  const eventId = useSelector((state: RootState) => getPopUpEventId(state, key));
  // The key remounts the popup when the id changes, so a template or an edit never carries over to
  // another event.
  return isOpen ? <OpenEventPopup key={eventId} eventId={eventId} /> : null;
}

/**
 * Only builds the event and takes an id for it; nothing here stores it. A slot length of zero or
 * none falls back to 30.
 */
const createTemplate = (): Operation<CalendarEvent> => (dispatch, getState) => {
  const slot = getStartAndEndOfCurrentSlot(getSlotLength(getUser(getState())) || FALLBACK_SLOT_LENGTH);
  return {
    id: dispatch(getEmptyDocId('events')),
    start: convertToValidDateTimeFormat(slot.start),
    end: convertToValidDateTimeFormat(slot.end),
    color: colorWithoutTask,
    type: EventType.BLOCKED,
  };
};

function OpenEventPopup({ eventId }: { readonly eventId: string | null }) {
  const dispatch = useDispatch<AppDispatch>();
  // Held in state so that the new event keeps its id and times across renders instead of getting
  // fresh ones each time.
  const [template] = useState(() => (eventId ? undefined : dispatch(createTemplate())));
  const event = useSelector((state: RootState) => template ?? findEvent(eventId, state));
  const onClose = useCallback(() => dispatch(closePopUp(key)), [dispatch]);

  const isGone = !event;
  // An event that can't be found, for instance one deleted while open, closes the popup. This
  // waits for an effect because dispatching while rendering isn't allowed to update other
  // components.
  useEffect(() => {
    if (isGone) onClose();
  }, [isGone, onClose]);
  if (!event) return null;
  return (
    <Sheet label="Event" onClose={onClose} isFullHeight>
      <EventPopupContent eventParam={event} isNew={!eventId} onClose={onClose} />
    </Sheet>
  );
}
