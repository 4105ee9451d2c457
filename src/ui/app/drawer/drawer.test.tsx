// @vitest-environment jsdom
import { NavigationContainer } from '@react-navigation/native';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { getPopUpArgs } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import { setAppOpeningStartPage } from '@/core/uiState/mobile';
import type { AppScreens } from '@/core/vocabulary';
import type { Platform } from '@/platform/types';
import { MainDrawerNavigator } from '@/ui/app/MainDrawerNavigator';
import { DialogHost } from '@/ui/kit/dialogs';
import { PlatformProvider } from '@/ui/kit/platform';
import { getNavigationFilterId } from '@/ui/shell/navigation/otherClients';
import { getNavigationRouteName, navigationRef } from '@/ui/shell/navigation/reference';

const signOut = vi.hoisted(() => {
  // The navigators ask for both while they are loaded or mounted, and jsdom has neither.
  vi.stubGlobal('matchMedia', () => new EventTarget());
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  );
  return vi.fn<() => Promise<void>>();
});
const deleteAdvanceFilter = vi.hoisted(() => vi.fn((id: string) => ({ type: `delete ${id}` })));
const hasUnsentWork = vi.hoisted(() => vi.fn(async () => false));
vi.mock('@/operations/account', () => ({ signOut: () => signOut, hasUnsentWork: () => hasUnsentWork }));
vi.mock('@/operations/filters', async (original) => ({ ...(await original<object>()), deleteAdvanceFilter }));

afterEach(cleanup);

function openApp(startPage: AppScreens = 'TaskTreeScreen') {
  const store = createTestStore();
  store.dispatch(setAppOpeningStartPage(startPage));
  const restart = vi.fn();
  render(
    <Provider store={store}>
      <PlatformProvider platform={{ device: { restart } as Partial<Platform['device']> } as Platform}>
        <NavigationContainer ref={navigationRef}>
          <MainDrawerNavigator appOpeningStartPage={startPage} />
        </NavigationContainer>
        <DialogHost />
      </PlatformProvider>
    </Provider>,
  );
  press('Open navigation');
  return { store, restart };
}

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
function pressLong(name: string) {
  vi.useFakeTimers();
  const button = screen.getByRole('button', { name });
  fireEvent.mouseDown(button, { buttons: 1 });
  act(() => void vi.advanceTimersByTime(1000));
  fireEvent.mouseUp(button);
  vi.useRealTimers();
}
const getSelected = () =>
  screen.queryAllByRole('button', { current: 'page' }).map((item) => item.textContent);

test.each([
  { startPage: 'TaskTreeScreen', selected: 'Outline' },
  { startPage: 'Calendar', selected: 'Calendar' },
  { startPage: 'Today', selected: 'Today' },
] as const)('the app opened on $startPage has $selected selected', ({ startPage, selected }) => {
  openApp(startPage);
  expect(getSelected()).toEqual([selected]);
});

test('an item shows its section, is selected alone and closes the drawer', () => {
  openApp();
  press('Deleted tasks');
  expect(getNavigationRouteName()).toBe('Trash');
  expect(screen.queryByRole('button', { name: 'Deleted tasks' })).toBeNull();
  press('Open navigation');
  expect(getSelected()).toEqual(['Deleted tasks']);
});

test('the keyboard reaches the open drawer only, and then the button that opened it', () => {
  openApp();
  press('Close drawer');
  const button = screen.getByRole('button', { name: 'Open navigation' });
  button.focus();
  press('Open navigation');
  expect(document.activeElement).toBe(screen.getByRole('navigation'));
  expect(button.closest<HTMLElement>('[role="main"]')?.inert).toBe(true);
  press('Close drawer');
  expect(document.activeElement).toBe(button);
});

function openAppWithFilters() {
  const app = openApp();
  const filters = [
    { id: 'f1', name: 'Work' },
    { id: 'f2', name: 'errands' },
  ];
  act(() => {
    app.store.dispatch({
      type: ActionType.LISTENER_RESPONSE,
      payload: { ordered: filters },
      meta: { storeAs: 'filters' },
    });
  });
  return app;
}

test('a saved filter is deleted once the user has confirmed it', () => {
  openAppWithFilters();
  press('Filters');
  for (const answer of ['CANCEL', 'DELETE']) {
    pressLong('Work');
    press('Delete Filter');
    expect(deleteAdvanceFilter).not.toHaveBeenCalled();
    press(answer);
  }
  expect(deleteAdvanceFilter).toHaveBeenCalledExactlyOnceWith('f1');
});

test('saved filters are listed by name, and shown by a press', () => {
  const { store } = openAppWithFilters();
  expect(screen.queryByText('Work')).toBeNull();
  press('Filters');
  expect(screen.getAllByText(/work|errands/i).map((name) => name.textContent)).toEqual(['errands', 'Work']);

  press('Work');
  expect([getNavigationRouteName(), getNavigationFilterId()]).toEqual(['Advanced Filter', 'f1']);
  press('Open navigation');
  expect(getSelected()).toEqual(['Work']);
  press('Add filter');
  expect(getPopUpArgs(store.getState()).ADVANCE_FILTER).toMatchObject({ isOpen: true, filterId: null });
});

test('the device restarts only after a sign-out that succeeded', async () => {
  const { restart } = openApp();
  signOut.mockRejectedValueOnce(new Error('refused'));
  press('Sign Out');
  await act(async () => {});
  expect(restart).not.toHaveBeenCalled();
  signOut.mockResolvedValueOnce();
  press('Sign Out');
  await act(async () => {});
  expect(restart).toHaveBeenCalledOnce();
});

test('with unsent work a sign-out waits for a yes', async () => {
  const { restart } = openApp();
  hasUnsentWork.mockResolvedValueOnce(true);
  signOut.mockResolvedValueOnce();
  press('Sign Out');
  await act(async () => {});
  expect(restart).not.toHaveBeenCalled();
  press('Sign out');
  await act(async () => {});
  expect(restart).toHaveBeenCalledOnce();
});
