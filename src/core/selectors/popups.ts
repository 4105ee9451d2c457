/*
 * Reads the popup entries that the store holds by popup key. getPopUpArgs is the base: the open
 * test, the unique keys and every reader made by popUpArgument go through it. The alert and
 * snackbar arguments have their own fields and are read directly.
 */
import { createSelector } from '@reduxjs/toolkit';
import { anyEmpty, gettersOf, noEntries } from '@/core/getters/field';
import type { PopUpEntry, PopUpKey } from '@/core/popups/arguments';
import type { RootState } from '@/core/store/state';

const field = gettersOf<RootState>();

export const getPopUpArgs = field('applicationReducer.popUpArgs', noEntries, anyEmpty);
export const getAlertPopUpArgs = field('applicationReducer.alertPopUpArgs');
export const getSnackbarArgs = field('applicationReducer.snackbarArgs', noEntries);

/** Of closed popups too: a key stays in its entry until the next opening replaces it. */
export const getPopUpArgsUniqueKeys = createSelector([getPopUpArgs], (popUps): readonly string[] =>
  Object.values(popUps).flatMap((entry) => entry?.uniqueKey || []),
);

export const getPopUpIsOpen = (state: RootState, key: PopUpKey): boolean =>
  Boolean(getPopUpArgs(state)[key]?.isOpen);

/**
 * Two signatures, so that null is added to the type only for readers that are made without a
 * fallback.
 */
export function popUpArgument<Name extends keyof PopUpEntry>(
  name: Name,
): (state: RootState, key: PopUpKey) => Exclude<PopUpEntry[Name], undefined> | null;
export function popUpArgument<Name extends keyof PopUpEntry>(
  name: Name,
  otherwise: Exclude<PopUpEntry[Name], undefined>,
): (state: RootState, key: PopUpKey) => Exclude<PopUpEntry[Name], undefined>;
export function popUpArgument(name: keyof PopUpEntry, otherwise: unknown = null) {
  return (state: RootState, key: PopUpKey) => {
    const value = getPopUpArgs(state)[key]?.[name];
    // Only undefined gives way to the fallback, whether the entry or just the argument is missing.
    // A stored null, false or empty text is returned as it is: with a fallback of false, a stored
    // null still reads null.
    return value === undefined ? otherwise : value;
  };
}

// One argument of one popup, null where it has none
export const getPopUpName = popUpArgument('name');
export const getPopUpShortNote = popUpArgument('shortNote');
export const getPopUpLongNote = popUpArgument('longNote');
export const getPopUpFilterId = popUpArgument('filterId');
export const getPopUpEventId = popUpArgument('eventId');
export const getPopUpTaskId = popUpArgument('taskId');
export const getPopUpIsEditMode = popUpArgument('isEditMode');
export const getPopUpCallFromWidget = popUpArgument('callFromWidget', false);
