// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createTestStore } from '@tests/support/store';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import type { CriterionValue } from '@/core/documents';
import { getSelectedFilterValues } from '@/data/filters/editorActions';
import { type OpenEditor, ValueEditor } from './ValueEditor';

vi.hoisted(() => {
  window.matchMedia = () => new EventTarget() as MediaQueryList;
});
afterEach(cleanup);

test.each<{ editor: OpenEditor; button: string; value: CriterionValue }>([
  {
    editor: { kind: 'relative', owner: 'SCHEDULE_PLAN', action: 'PLAN_DATE_RANGE' },
    button: 'Add',
    value: { string: 'NEXT_X_DAYS', number: 5 },
  },
  {
    editor: { kind: 'absolute', owner: 'SCHEDULE_DUE', action: 'DUE_DATE_DATE_RANGE' },
    button: 'Save',
    value: {
      string: 'ABSOLUTE',
      lowerBound: new Date(2027, 2, 15).getTime(),
      upperBound: new Date(2027, 2, 20, 23, 59, 59, 999).getTime(),
    },
  },
  {
    editor: { kind: 'duration', owner: 'DURATION', action: 'DURATION' },
    button: 'Add',
    value: { lowerBound: 0, upperBound: 90 },
  },
])(
  'the $editor.kind editor opens with the present value, and hands that back',
  ({ editor, button, value }) => {
    const choose = vi.fn();
    const present = getSelectedFilterValues({ criteria: [{ type: editor.owner, value }] }, editor.owner);
    render(
      <Provider store={createTestStore()}>
        <SafeAreaProvider>
          <ValueEditor
            editor={editor}
            present={present}
            onChoose={choose}
            setDateRange={(payload) => choose({ type: editor.action, payload })}
            onClose={() => {}}
          />
        </SafeAreaProvider>
      </Provider>,
    );
    fireEvent.click(screen.getByRole('button', { name: button }));
    expect(choose).toHaveBeenCalledExactlyOnceWith({ type: editor.action, payload: value });
  },
);
