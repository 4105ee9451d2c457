/*
 * Holds what the screens share about the device and the present interaction, such as measured
 * heights, the network state and the selection mode. Apart from SET_FILTER, each kind replaces one
 * field with its payload as it stands, so 0, false and null are stored too.
 */
import { AppScreens } from '@/core/vocabulary';
import { reducerOf, settersOf } from './cases';
import type { MobileApplicationState } from './state';

const initialState: MobileApplicationState = {
  device: 'MOBILE',
  netInfoState: null,
  dimensions: null,
  isMultiSelectionMode: false,
  taskParent: null,
  popupContentHeight: 0,
  keyboardHeight: 0,
  listFooterHeight: 0,
  appOpeningStartPage: AppScreens.TASK_TREE_SCREEN,
  duration: 0,
  highlightExceptions: [],
};

const { set } = settersOf<MobileApplicationState>();

/**
 * The keys are names of constants; `reducerOf` turns them into the kinds that actions carry.
 * SET_FILTER hands back the same state when no selection is on.
 */
export const mobileApplicationReducer = reducerOf<MobileApplicationState>(initialState, {
  // A new view starts without the selection.
  SET_FILTER: (state) => (state.isMultiSelectionMode ? { ...state, isMultiSelectionMode: false } : state),
  SET_NET_INFO_STATE: set('netInfoState'),
  SET_DIMENSIONS: set('dimensions'),
  SET_MULTI_SELECTION_MODE: set('isMultiSelectionMode'),
  SET_TASK_PARENT: set('taskParent'),
  SET_POPUP_CONTENT_HEIGHT: set('popupContentHeight'),
  SET_KEYBOARD_HEIGHT: set('keyboardHeight'),
  SET_LIST_FOOTER_HEIGHT: set('listFooterHeight'),
  SET_APP_OPENING_START_PAGE: set('appOpeningStartPage'),
  SET_TASK_DURATION: set('duration'),
  SET_HIGHLIGHT_EXCEPTIONS: set('highlightExceptions'),
});
