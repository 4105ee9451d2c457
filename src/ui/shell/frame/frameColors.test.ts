import { createTestStore } from '@tests/support/store';
import { expect, test, vi } from 'vitest';
import type { RootState } from '@/core/store/state';
import { getNavigationRouteName } from '@/ui/shell/navigation/reference';
import { getStatusBarColor, getStatusBarStyle } from './frameColors';

vi.mock('@/ui/shell/navigation/reference', () => ({ getNavigationRouteName: vi.fn() }));

const initial = createTestStore().getState();

/** Signed in, with the outline rooted at a task of the given colour. */
function getState(sb: string | undefined, isLoaded: boolean): RootState {
  const root = { id: 'root', color: sb ? { bg: '', sb, fg: '' } : null };
  return {
    ...initial,
    firebase: { auth: { uid: 'ann' } },
    authReducer: { ...initial.authReducer, user: { id: 'ann', calendarSettings: {} } },
    applicationReducer: { ...initial.applicationReducer, loadedCollections: { tasks: isLoaded } },
    taskTreeReducer: { ...initial.taskTreeReducer, trees: [{ rootId: root.id, items: {} }] },
    taskReducer: { ...initial.taskReducer, rootAndInboxList: [root] },
  };
}

const themeColor = '#4098D7';

test.each([
  { route: 'TaskTreeScreen', sb: '#FFFFFF', isLoaded: false, bar: ['#1D4455', 'light-content'] },
  { route: 'TaskTreeScreen', sb: '#FFFFFF', isLoaded: true, bar: ['#FFFFFF', 'dark-content'] },
  { route: 'TaskTreeScreen', sb: '#4C63B6', isLoaded: true, bar: ['#4C63B6', 'light-content'] },
  { route: 'TaskTreeScreen', sb: undefined, isLoaded: true, bar: [themeColor, 'light-content'] },
  { route: 'Today', sb: '#FFFFFF', isLoaded: true, bar: [themeColor, 'light-content'] },
])('on $route, over a root task in $sb, the status bar is $bar', ({ route, sb, isLoaded, bar }) => {
  vi.mocked(getNavigationRouteName).mockReturnValue(route);
  const state = getState(sb, isLoaded);
  expect([getStatusBarColor(state), getStatusBarStyle(state)]).toEqual(bar);
});
