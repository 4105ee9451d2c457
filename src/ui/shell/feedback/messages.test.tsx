// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { getAlertPopUpArgs, getSnackbarArgs } from '@/core/selectors';
import { toggleAlertPopUp, toggleSnackbar } from '@/core/uiState/actions';
import { DialogHost } from '@/ui/kit/dialogs';
import { toasts } from '@/ui/kit/dialogs/queue';
import { AlertPopUp } from './AlertPopUp';
import { ZTSnackbars } from './ZTSnackbars';

let store: ReturnType<typeof createTestStore>;
beforeEach(() => {
  store = createTestStore();
  render(
    <Provider store={store}>
      <ZTSnackbars />
      <AlertPopUp />
      <DialogHost />
    </Provider>,
  );
});
afterEach(cleanup);

test('a short message shows once', () => {
  const show = (message: string) => {
    act(() => void store.dispatch(toggleSnackbar({ message })));
    expect(getSnackbarArgs(store.getState())).toEqual({});
    const toast = toasts.getFirst();
    if (toast) act(() => toasts.remove(toast));
    expect(toasts.getFirst()).toBeUndefined();
    return toast?.request;
  };
  expect(show('Task added')).toEqual({ message: 'Task added' });
});

test('an alert shows until it is answered or left, and again only when it is raised again', () => {
  const args = { message: 'Pick a later date', type: 'ERROR_MESSAGE' };
  const raise = () => act(() => void store.dispatch(toggleAlertPopUp({ ...args })));

  act(() => void store.dispatch(toggleAlertPopUp({ type: 'DELETE_PLAN', planId: 'p' })));
  expect(screen.queryByRole('dialog')).toBeNull();

  raise();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  act(() => void store.dispatch(toggleSnackbar({})));
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(getAlertPopUpArgs(store.getState())).toEqual(args);

  raise();
  expect(screen.getByRole('dialog', { name: args.message })).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'ok' }));
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(getAlertPopUpArgs(store.getState())).toEqual({});
});
