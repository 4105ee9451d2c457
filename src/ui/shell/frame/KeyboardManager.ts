import { useEffect } from 'react';
import { Keyboard } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import { useDispatch, useSelector } from 'react-redux';
import {
  getKeyboardHeight,
  getPopUpIsEditMode,
  getPopUpIsOpen,
  getPopupContentHeight,
} from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { setKeyboardHeight, setListFooterHeight } from '@/core/uiState/mobile';
import { isAndroid } from '@/ui/kit/interactions';

/** Keeps the blank space below the lists as high as what quick add and the keyboard cover of them. */
export function KeyboardManager() {
  const dispatch = useDispatch();
  const isOpen = useSelector((state: RootState) => getPopUpIsOpen(state, 'QUICK_ADD_TASK'));
  const isEditMode = useSelector((state: RootState) => getPopUpIsEditMode(state, 'QUICK_ADD_TASK'));
  const contentHeight = useSelector(getPopupContentHeight);
  const keyboardHeight = useSelector(getKeyboardHeight);

  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => {
        dispatch(setKeyboardHeight(endCoordinates.height - getHeightBelowApp()));
      }),
      // Android's back button hides the keyboard, but leaves the focus in the text field.
      Keyboard.addListener('keyboardDidHide', () => Keyboard.dismiss()),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, [dispatch]);

  useEffect(() => {
    const isAdding = isOpen && !isEditMode;
    dispatch(setListFooterHeight(isAdding ? contentHeight + keyboardHeight : 0));
    if (!isOpen) dispatch(setKeyboardHeight(0));
  }, [isOpen, isEditMode, contentHeight, keyboardHeight, dispatch]);
  return null;
}

/** The keyboard also covers the inset below the app. Android has already left it out of the height. */
function getHeightBelowApp(): number {
  return isAndroid() ? 0 : (initialWindowMetrics?.insets.bottom ?? 0);
}
