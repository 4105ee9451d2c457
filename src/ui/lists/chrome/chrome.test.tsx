// @vitest-environment jsdom
import { NavigationRouteContext } from '@react-navigation/native';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { getAlertPopUpArgs, getPopUpIsOpen } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import { setOnline, updateSelectedData } from '@/core/uiState/actions';
import { setMultiSelectionMode } from '@/core/uiState/mobile';
import type { Network, NetworkState } from '@/platform/network/types';
import type { Platform } from '@/platform/types';
import { PlatformProvider } from '@/ui/kit/platform';
import { getContrast } from '@/ui/kit/theme/getContrast';
import { RescheduleButton } from '@/ui/lists/header/RescheduleButton';
import { OnlineOfflineDetector } from './OnlineOfflineDetector';
import { ScreenHeader } from './ScreenHeader';

afterEach(cleanup);

function show(content: ReactNode, routeName = 'Today') {
  const store = createTestStore();
  render(
    <Provider store={store}>
      <NavigationRouteContext value={{ key: routeName, name: routeName }}>{content}</NavigationRouteContext>
    </Provider>,
  );
  return store;
}

test.each([
  ['#ffffff', 'black'],
  ['#000', 'white'],
  ['808080', 'black'],
  ['#7f7f7f', 'white'],
  ['', 'black'],
  [7, undefined],
])('on %j, text is %s', (color, expected) => {
  expect(getContrast(color)).toBe(expected);
});

test.each([
  { route: 'Trash', title: 'Trash' },
  { route: 'Advanced Filter', title: undefined },
  { route: 'TaskTreeScreen', given: 'My list', title: 'My list' },
])('the header of $route is titled "$title"', ({ route, given, title }) => {
  show(<ScreenHeader title={given} />, route);
  expect(screen.queryByRole('heading')?.textContent).toBe(title);
});

test('the header becomes the selection bar until its back arrow is pressed', () => {
  const { dispatch, getState } = show(<ScreenHeader />);
  fireEvent.click(screen.getByRole('button', { name: 'Search' }));
  expect(getPopUpIsOpen(getState(), 'ADVANCE_FILTER')).toBe(true);

  act(() => {
    dispatch(setMultiSelectionMode(true));
    dispatch(updateSelectedData([{ id: 't1' }]));
  });
  expect(screen.getByRole('status').textContent).toBe('1 items selected');
  fireEvent.click(screen.getByRole('button', { name: 'Back' }));
  expect(getState().mobileApplicationReducer.isMultiSelectionMode).toBe(false);
  expect(getState().applicationReducer.selectedData).toEqual([]);
  expect(screen.getByRole('heading').textContent).toBe('Today');
});

test.each([
  { lastFilter: 'TREE', planOption: 'SHOW_TASKS_WITH_PLANS', isShown: true },
  { lastFilter: 'TREE', planOption: 'SHOW_ALL', isShown: false },
  { lastFilter: 'TODAY', planOption: 'SHOW_TASKS_WITH_PLANS', isShown: false },
  { route: 'Settings', lastFilter: 'TREE', planOption: 'SHOW_TASKS_WITH_PLANS', isShown: false },
])(
  '$route $lastFilter with $planOption says that it is filtered: $isShown',
  ({ route, lastFilter, planOption, isShown }) => {
    const { dispatch } = show(<ScreenHeader />, route);
    act(() => {
      dispatch({ type: ActionType.SET_FILTER, payload: { lastFilter } });
      dispatch({ type: ActionType.SET_TOGGLE_FILTER, payload: { toggleFilter: { planOption } } });
    });
    expect(screen.queryByText('Your list is filtered') !== null).toBe(isShown);
  },
);

test.each([
  { service: 'in the cloud', needsNetwork: true, told: [false, true, true, false] },
  { service: 'inside the app', needsNetwork: false, told: [false, false, false, false] },
])('the header says whether a service $service can be reached', ({ needsNetwork, told }) => {
  let report: (state: NetworkState) => void = () => {};
  const stop = vi.fn();
  const network: Network = {
    subscribe: (onChange) => {
      report = onChange;
      return stop;
    },
  };
  const store = show(
    <PlatformProvider platform={{ network, documents: { needsNetwork } } as Platform}>
      <OnlineOfflineDetector />
      <ScreenHeader />
    </PlatformProvider>,
  );
  const isOfflineAfter = (isConnected: boolean | null) => {
    act(() => report({ isConnected, type: 'wifi' }));
    return screen.queryByText(/^You seem to be offline/) !== null;
  };

  expect([null, false, null, true].map(isOfflineAfter)).toEqual(told);
  expect(store.getState().mobileApplicationReducer.netInfoState?.type).toBe('wifi');
  cleanup();
  expect(stop).toHaveBeenCalledOnce();
});

test('"Update Schedule" is refused while the service cannot be reached', () => {
  const { dispatch, getState } = show(<RescheduleButton />);
  act(() => void dispatch(setOnline(false)));
  fireEvent.click(screen.getByRole('button', { name: 'Update Schedule' }));
  expect(getAlertPopUpArgs(getState()).message).toContain('You seem to be offline.');
  expect(getPopUpIsOpen(getState(), 'RESCHEDULE_POPUP')).toBe(false);
});
