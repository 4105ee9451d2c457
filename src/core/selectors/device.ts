/*
 * Reads mobileApplicationReducer: the connection, the window and element heights, the list mode,
 * the start page and the task duration. Each reader takes the root state and keeps nothing between
 * calls, so their order is free. The connection test compares with false, so a missing
 * netInfoState and an isConnected of null both count as connected.
 */
import { gettersOf } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';

const field = gettersOf<RootState>();

/** The device's own word, for what the service has no part in. Until it knows, there is one. */
export const hasNetwork = (state: RootState): boolean =>
  state.mobileApplicationReducer.netInfoState?.isConnected !== false;
export const getWindowWidth = field('mobileApplicationReducer.dimensions.windowWidth');
export const getWindowHeight = field('mobileApplicationReducer.dimensions.windowHeight');
export const getPopupContentHeight = field('mobileApplicationReducer.popupContentHeight');
export const getKeyboardHeight = field('mobileApplicationReducer.keyboardHeight');
export const getListFooterHeight = field('mobileApplicationReducer.listFooterHeight');
export const getIsMultiSelectionMode = field('mobileApplicationReducer.isMultiSelectionMode', false);
export const getAppOpeningStartPage = field('mobileApplicationReducer.appOpeningStartPage', null);
/** Minutes. */
export const getTaskDuration = field('mobileApplicationReducer.duration', 0);
