// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { CompletedTimePopUp } from './CompletedTimePopUp';

afterEach(cleanup);

test.each([
  ['2025-03-05T22:00:00', '2025-03-05T23:30:00'],
  ['2025-03-05T22:00:00', '2025-03-06T00:00:00'],
])('work from %s to %s is confirmed as it is', (start, end) => {
  const onSave = vi.fn();
  const metrics = {
    frame: { x: 0, y: 0, width: 390, height: 844 },
    insets: { top: 0, right: 0, bottom: 0, left: 0 },
  };
  render(
    <Provider store={createTestStore()}>
      <SafeAreaProvider initialMetrics={metrics}>
        <CompletedTimePopUp edited={{ start, end }} onSave={onSave} onClose={() => {}} />
      </SafeAreaProvider>
    </Provider>,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  expect(onSave.mock.calls).toEqual([[start, end]]);
});
