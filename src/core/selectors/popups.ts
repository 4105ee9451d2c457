import { createSelector } from '@reduxjs/toolkit';
import { anyEmpty, gettersOf, noEntries } from '@/core/getters/field';
import type { PopUpEntry, RootState } from '@/core/store/state';
import type { PopUpKey } from '@/core/vocabulary';

const field = gettersOf<RootState>();

export const getPopUpArgs = field('applicationReducer.popUpArgs', noEntries, anyEmpty);
export const getAlertPopUpArgs = field('applicationReducer.alertPopUpArgs');
export const getSnackbarArgs = field('applicationReducer.snackbarArgs', noEntries);

/** Of closed popups too: a key stays in its entry until the next opening replaces it. */
export const getPopUpArgsUniqueKeys = createSelector([getPopUpArgs], (popUps): readonly string[] =>
  Object.values(popUps).flatMap((entry) => entry?.uniqueKey || []),
);

/**
 * The general rule. A task id alone opens a popup too, so closing one clears its task id as well. The popups
 * with a fixed anchor id go by `anchorElId` alone.
 */
export function getPopUpIsOpen(state: RootState, key: PopUpKey): boolean {
  const entry = getPopUpArgs(state)[key];
  return Boolean(entry?.isOpen || entry?.anchorElId || entry?.anchorEl || entry?.taskId);
}

export const isShownOrAnchored = (entry: PopUpEntry | undefined): boolean =>
  Boolean(entry?.isOpen || entry?.anchorElId);

export function isOnlyOpen(key: PopUpKey, state: RootState): boolean {
  const popUps = getPopUpArgs(state);
  return isShownOrAnchored(popUps[key]) && Object.values(popUps).filter(isShownOrAnchored).length === 1;
}

const doNothing = (): void => {};

function argument<Name extends keyof PopUpEntry>(
  name: Name,
): (state: RootState, key: PopUpKey) => Exclude<PopUpEntry[Name], undefined> | null;
function argument<Name extends keyof PopUpEntry>(
  name: Name,
  otherwise: Exclude<PopUpEntry[Name], undefined>,
): (state: RootState, key: PopUpKey) => Exclude<PopUpEntry[Name], undefined>;
function argument(name: keyof PopUpEntry, otherwise: unknown = null) {
  return (state: RootState, key: PopUpKey) => {
    const value = getPopUpArgs(state)[key]?.[name];
    return value === undefined ? otherwise : value;
  };
}

// One argument of one popup, null where it has none
export const getPopUpName = argument('name');
export const getPopUpShortNote = argument('shortNote');
export const getPopUpLongNote = argument('longNote');
export const getPopUpFilterId = argument('filterId');
export const getPopUpSearchingTerm = argument('searchingTerm');
export const getPopUpIsFilterObjectOnly = argument('filterObjOnly', false);
export const getPopUpIsMoveTask = argument('isMoveTask', false);
export const getPopUpIsJumpTo = argument('isJumpTo', false);
export const getPopUpAnchorElId = argument('anchorElId');
export const getPopUpAnchorEl = argument('anchorEl');
export const getPopUpDisableRealTime = argument('disableRealTime');
export const getPopUpType = argument('type');
export const getPopUpEventId = argument('eventId');
export const getPopUpTaskId = argument('taskId');
export const getPopUpOnTaskDelete = argument('onTaskDelete', doNothing);
export const getPopUpTaskSelectReason = argument('taskSelectReason');
export const getPopUpIsTag = argument('isTag');
export const getPopUpIsBudget = argument('isBudget');
export const getPopUpIsTimeMap = argument('isTimeMap');
export const getPopUpIsEditMode = argument('isEditMode');
export const getPopUpSessionId = argument('sessionId');
export const getPopUpUniqueKey = argument('uniqueKey');
export const getPopUpInitialStartDate = argument('initialStartDate');
export const getPopUpInitialEndDate = argument('initialEndDate');
export const getPopUpPlanId = argument('planId');
export const getPopUpTaskIds = argument('taskIds');
export const getPopUpIsMultiSelect = argument('isMultiSelect');
export const getPopUpBoardObject = argument('boardObject');
export const getPopUpIsEventSkipped = argument('isEventSkipped');
export const getPopUpRecurringPlanId = argument('recurringPlanId');
export const getPopUpIsTreeHeader = argument('isTreeHeader');
export const getPopUpReplaceItemId = argument('replaceItemId');
export const getPopUpShouldLoadData = argument('shouldLoadData');
export const getPopUpMediaUrl = argument('mediaUrl');
export const getPopUpIsMovie = argument('isMovie');
export const getPopUpFileName = argument('fileName');
export const getPopUpCallFromWidget = argument('callFromWidget', false);
