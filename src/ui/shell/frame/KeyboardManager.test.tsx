// @vitest-environment jsdom
import { act, render } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import { Keyboard } from 'react-native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { closePopUp, openPopUp } from '@/core/popups/operations';
import { getKeyboardHeight, getListFooterHeight } from '@/core/selectors';
import { setPopupContentHeight } from '@/core/uiState/mobile';
import { KeyboardManager } from './KeyboardManager';

vi.mock('react-native-safe-area-context', () => ({ initialWindowMetrics: { insets: { bottom: 34 } } }));

test('the lists stay clear of quick add and the keyboard', () => {
  const addListener = vi.spyOn(Keyboard, 'addListener');
  const store = createTestStore();
  render(
    <Provider store={store}>
      <KeyboardManager />
    </Provider>,
  );
  const openKeyboard = () => {
    const [, listener] = addListener.mock.calls.find(([event]) => event === 'keyboardDidShow') ?? [];
    const endCoordinates = { screenX: 0, screenY: 500, width: 390, height: 300 };
    listener?.({ duration: 0, easing: 'keyboard', endCoordinates });
  };
  const open = (isEditMode: boolean) => () => store.dispatch(openPopUp('QUICK_ADD_TASK', { isEditMode }));
  const close = () => store.dispatch(closePopUp('QUICK_ADD_TASK'));
  const heightsAfter = (step: () => void) => {
    act(step);
    return [getListFooterHeight(store.getState()), getKeyboardHeight(store.getState())];
  };

  expect(heightsAfter(openKeyboard)).toEqual([0, 0]);
  expect(heightsAfter(open(false))).toEqual([0, 0]);
  expect(heightsAfter(() => store.dispatch(setPopupContentHeight(120)))).toEqual([120, 0]);
  expect(heightsAfter(openKeyboard)).toEqual([386, 266]);
  expect(heightsAfter(close)).toEqual([0, 0]);

  expect(heightsAfter(open(true))).toEqual([0, 0]);
  expect(heightsAfter(openKeyboard)).toEqual([0, 266]);
  expect(heightsAfter(close)).toEqual([0, 0]);
});
