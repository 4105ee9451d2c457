// @vitest-environment jsdom
import { type InitialState, NavigationContainer } from '@react-navigation/native';
import { act, cleanup, render } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { getAppListUrl } from '@/core/shared/configuration';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { createLinks } from '@/platform/links/links';
import type { Platform } from '@/platform/types';
import { PlatformProvider } from '@/ui/kit/platform';
import { findLinkedRoute, getRouteOfLink } from '@/ui/shell/navigation/links';
import * as others from '@/ui/shell/navigation/otherClients';
import * as reference from '@/ui/shell/navigation/reference';
import { MainDrawerNavigator } from './MainDrawerNavigator';

vi.hoisted(() => {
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
});

afterEach(cleanup);

function openApp(initialState?: InitialState) {
  ShareCodeValues.user = { id: 'u', inboxNode: 'inbox' };
  render(
    <Provider store={createTestStore()}>
      <PlatformProvider platform={{ device: {} } as Platform}>
        <NavigationContainer ref={reference.navigationRef} initialState={initialState}>
          <MainDrawerNavigator appOpeningStartPage="TaskTreeScreen" />
        </NavigationContainer>
      </PlatformProvider>
    </Provider>,
  );
}

const navigate = (...target: Parameters<typeof reference.navigate>) =>
  act(() => reference.navigate(...target));

const goBack = () => act(() => reference.goBack());

/** The shown section, and the screen shown in it with what it was opened with. */
function getShown() {
  const root = reference.navigationRef.getRootState();
  return [
    root?.routes[root.index]?.name,
    reference.getNavigationRouteName(),
    others.getNavigationTaskId() ?? others.getNavigationFilterId(),
  ];
}

test('a task opens in the section for it, and back leads to where it was opened', () => {
  openApp();
  navigate('TodayStack');
  navigate('TaskTreeScreen', { taskId: 'a' });
  expect(getShown()).toEqual(['TaskTreeScreen', 'TaskTreeScreen', 'a']);
  navigate('TaskTreeScreen', { taskId: 'b' });
  expect(getShown()).toEqual(['TaskTreeScreen', 'TaskTreeScreen', 'b']);
  goBack();
  expect(getShown()).toEqual(['TodayStack', 'Today', undefined]);
});

test('a second filter takes the place of the first', () => {
  openApp();
  navigate('TodayStack', { isToday: true, isAdvancedFilter: false });
  navigate('Advanced Filter', { filterId: 'f1', isAdvancedFilter: true });
  navigate('Advanced Filter', { filterId: 'f2' });
  expect(getShown()).toEqual(['TodayStack', 'Advanced Filter', 'f2']);
  expect(others.getNavigationIsAdvancedFilter()).toBe(true);
  goBack();
  expect(getShown()).toEqual(['TodayStack', 'Today', undefined]);
});

test('the name of a section leads to its own screen, whatever was open in it', () => {
  openApp();
  for (const section of ['TodayStack', 'InboxPageStack']) {
    navigate(section);
    navigate('Advanced Filter', { filterId: section });
  }
  navigate('TodayStack');
  expect(getShown()).toEqual(['TodayStack', 'Today', undefined]);
  navigate('InboxPageStack');
  expect(getShown()).toEqual(['InboxPageStack', 'TaskTreeScreen', 'inbox']);
});

test('without a container nothing moves, and parameters have their defaults', () => {
  navigate('TodayStack');
  goBack();
  expect([
    reference.getNavigation(),
    reference.getNavigationRoute(),
    others.getNavigationTaskId(),
    others.getNavigationFilterId(),
    others.getNavigationIsEditMode(),
    others.getNavigationIsToday(),
    others.getNavigationIsTrash(),
    others.getNavigationIsAdvancedFilter(),
  ]).toEqual([undefined, undefined, undefined, undefined, false, false, false, false]);
});

const prefixes = ['https://app.example.com', 'zentimo://'];

test.each([
  { url: 'zentimo://#/app/list/t1', shown: ['InboxPageStack', 'TaskTreeScreen', 't1'] },
  { url: 'https://app.example.com/#/app/filter/f1', shown: ['InboxPageStack', 'Advanced Filter', 'f1'] },
  { url: 'https://app.example.com#/app/calendar', shown: ['CalendarStack', 'Calendar', undefined] },
  { url: 'zentimo://#/app/agenda/today', shown: ['TodayStack', 'Today', undefined] },
  { url: 'zentimo://#/app/suggestions', shown: ['SuggestionsStack', 'Suggestions', undefined] },
  { url: 'zentimo://#/app/trash?from=mail', shown: ['TrashStack', 'Trash', undefined] },
  { url: 'zentimo://#/app/list/', shown: null },
  { url: 'zentimo://#/app/trash/t1', shown: null },
  { url: 'https://example.com/#/app/trash', shown: null },
])('at the start and later, the link $url leads to $shown', ({ url, shown }) => {
  const linked = findLinkedRoute(url, prefixes);
  if (!shown || !linked) return expect(linked ?? null).toBe(shown);
  const route = getRouteOfLink(linked);
  openApp({ routes: [route] });
  expect(getShown()).toEqual(shown);
  cleanup();
  openApp();
  navigate(route.name);
  navigate('Advanced Filter', { filterId: 'f0' });
  act(() => reference.openRoute(route));
  expect(getShown()).toEqual(shown);
  expect(others.getNavigationIsAdvancedFilter()).toBe(shown[1] === 'Advanced Filter');
});

test('a copied link opens its task, on a phone and wherever the page is served', async () => {
  window.history.replaceState(null, '', '/zentimo/?from=mail');
  const links = createLinks();
  window.history.replaceState(null, '', `${getAppListUrl(links.getPageAddress())}/t1`);
  const opened = [await links.getInitialUrl(), `${getAppListUrl(null)}/t1`];
  for (const url of opened) expect(findLinkedRoute(url ?? '', prefixes)?.params).toEqual({ taskId: 't1' });
  expect(window.location.pathname).toBe('/zentimo/');
});
