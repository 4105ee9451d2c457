// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { getAppOpeningStartPage } from '@/core/selectors';
import { DialogHost } from '@/ui/kit/dialogs';
import { Setting } from './Setting';

test('the start page is chosen from a sheet, which may be cancelled', async () => {
  const store = createTestStore();
  render(
    <Provider store={store}>
      <Setting />
      <DialogHost />
    </Provider>,
  );
  // Finding the button by the current text also checks that the previous choice is shown, so the
  // order of the calls below matters.
  const choose = async (current: string, option: string) => {
    fireEvent.click(screen.getByRole('button', { name: current }));
    // The options appear only after the press, so this lookup waits for them.
    fireEvent.click(await screen.findByText(option));
    return getAppOpeningStartPage(store.getState());
  };

  expect(await choose('Outline', 'Calendar')).toBe('Calendar');
  expect(await choose('Calendar', 'Cancel')).toBe('Calendar');
  // The store holds the screen's name, not the text on the sheet.
  expect(await choose('Calendar', 'Outline')).toBe('TaskTreeScreen');
});
