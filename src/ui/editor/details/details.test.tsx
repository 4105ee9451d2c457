// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { startTestTab } from '@tests/support/tab';
import { flushSync } from 'react-dom';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { closeAllPopups } from '@/core/popups/operations';
import { addTasks, getQuickAddTaskParent } from '@/operations/tasks';
import type { Platform } from '@/platform/types';
import { find } from '@/queries/tasks';
import { openDetailsSheet } from '@/ui/editor/quickAdd/operations';
import { PlatformProvider } from '@/ui/kit/platform';
import { AddEditTaskDetailsPopUp } from './AddEditTaskDetailsPopUp';

afterEach(cleanup);

test('a draft whose sheet closes before its name field is drawn is added all the same', async () => {
  const { store } = await startTestTab();
  const parent = store.dispatch(getQuickAddTaskParent(true));
  const [id = ''] = store.dispatch(addTasks([{ name: 'Paint', inTrash: true }], parent));
  await vi.waitFor(() => expect(find(id, store.getState())).toBeDefined());
  const metrics = {
    frame: { x: 0, y: 0, width: 390, height: 844 },
    insets: { top: 0, right: 0, bottom: 0, left: 0 },
  };
  render(
    <Provider store={store}>
      <PlatformProvider platform={{} as Platform}>
        <SafeAreaProvider initialMetrics={metrics}>
          <AddEditTaskDetailsPopUp />
        </SafeAreaProvider>
      </PlatformProvider>
    </Provider>,
  );

  act(() => {
    flushSync(() => store.dispatch(openDetailsSheet(id, false)));
    expect(screen.getByLabelText('Task details').textContent).toBe('');
    flushSync(() => store.dispatch(closeAllPopups()));
  });
  await vi.waitFor(() => expect(find(id, store.getState())).toMatchObject({ name: 'Paint', inTrash: false }));
});
