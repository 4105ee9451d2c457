import type { MobileApplicationState } from '@/core/store/state';
import { MobileAppActionType } from '@/core/vocabulary';

/** Each action replaces one field of the device slice with its payload. */
const setter =
  <Field extends keyof MobileApplicationState>(type: MobileAppActionType) =>
  (payload: MobileApplicationState[Field]) => ({ type, payload });

export const setNetInfoState = setter<'netInfoState'>(MobileAppActionType.SET_NET_INFO_STATE);
export const setDimensions = setter<'dimensions'>(MobileAppActionType.SET_DIMENSIONS);
export const setMultiSelectionMode = setter<'isMultiSelectionMode'>(
  MobileAppActionType.SET_MULTI_SELECTION_MODE,
);
export const setTaskParent = setter<'taskParent'>(MobileAppActionType.SET_TASK_PARENT);
export const setPopupContentHeight = setter<'popupContentHeight'>(
  MobileAppActionType.SET_POPUP_CONTENT_HEIGHT,
);
export const setKeyboardHeight = setter<'keyboardHeight'>(MobileAppActionType.SET_KEYBOARD_HEIGHT);
export const setListFooterHeight = setter<'listFooterHeight'>(MobileAppActionType.SET_LIST_FOOTER_HEIGHT);
export const setAppOpeningStartPage = setter<'appOpeningStartPage'>(
  MobileAppActionType.SET_APP_OPENING_START_PAGE,
);
export const setTaskDuration = setter<'duration'>(MobileAppActionType.SET_TASK_DURATION);
