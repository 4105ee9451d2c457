// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { startTestTab } from '@tests/support/tab';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { getInitialColorObj } from '@/core/colors';
import {
  getAdvancedFilterList,
  getAdvanceFilterById,
  getSelectedFilterObjectByPopup,
  getSelectedTagsByPopup,
} from '@/core/selectors';
import { updateSelectedColorByPopUp } from '@/core/uiState/actions';
import { createAdvanceFilter } from '@/operations/filters';
import { createTag } from '@/operations/tags';
import { updateSelectedBudgetsByPopup, updateSelectedTagsByPopup } from '@/operations/workingSelections';
import { choose, getChanges, openDraft, setIds, takeName } from './draft';
import { saveDraft } from './operations';
import { useAdvancedFilterObject } from './useAdvancedFilterObject';

test('the pickers open on a saved filter without changing it, and their choices reach it', async () => {
  const { store } = await startTestTab();
  const criteria = [{ type: 'TAG', value: { string: 'AND', list: ['a', 'b'] } }];
  const color = { bg: '#111', fg: '#222', sb: '#333' };
  const id = store.dispatch(createAdvanceFilter({ name: 'Errands', color, criteria }));
  await vi.waitFor(() => expect(getAdvanceFilterById(store.getState(), id)).toBeTruthy());
  store.dispatch(updateSelectedTagsByPopup(['left by another form'], true));

  const { result, unmount } = renderHook(() => useAdvancedFilterObject(id), {
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  });
  expect(getSelectedTagsByPopup(store.getState())).toEqual(['a', 'b']);
  expect(getChanges(result.current.draft)).toEqual({});

  act(() => {
    store.dispatch(updateSelectedTagsByPopup(['c'], true));
    store.dispatch(updateSelectedBudgetsByPopup(['z'], true));
    store.dispatch(updateSelectedColorByPopUp(null));
  });
  expect(getChanges(result.current.draft)).toEqual({
    color: getInitialColorObj(),
    criteria: [
      { type: 'TAG', value: { string: 'AND', list: ['a', 'b', 'c'] } },
      { type: 'ZONE', value: { string: 'OR', list: ['z'] } },
    ],
  });
  unmount();
});

test('a quick filter only reaches the board; one that is applied is written too', async () => {
  const { store } = await startTestTab();
  const onHold = { type: 'IS_ON_HOLD', value: { boolean: false } };
  const draft = choose(openDraft(null, 'root'), { type: 'IS_ON_HOLD', payload: onHold });
  const named = (payload: string) => takeName(choose(draft, { type: 'TITLE', payload }));

  store.dispatch(saveDraft(named('Quick'), { isQuick: true }));
  expect(getSelectedFilterObjectByPopup(store.getState())).toMatchObject({
    name: 'Quick',
    criteria: [{ type: 'ON_HOLD', value: { boolean: false } }, { type: 'PARENT' }],
  });
  store.dispatch(saveDraft(named('Kept'), { shouldApply: true, isBoardFilter: true }));
  expect(getSelectedFilterObjectByPopup(store.getState())).toMatchObject({ name: 'Kept' });
  await vi.waitFor(() =>
    expect(getAdvancedFilterList(store.getState())).toMatchObject([{ name: 'Kept', isBoardFilter: true }]),
  );
});

test('saving drops what was deleted since it was chosen', async () => {
  const { store } = await startTestTab();
  store.dispatch(createTag({ id: 'errand', name: 'Errand' }));
  await vi.waitFor(() => expect(store.getState().firestore.data.tags?.errand).toBeTruthy());
  const draft = setIds(setIds(openDraft(null, 'root'), 'TAG', ['errand', 'gone']), 'ZONE', ['gone']);

  store.dispatch(saveDraft(takeName(choose(draft, { type: 'TITLE', payload: 'Errands' }))));
  await vi.waitFor(() =>
    expect(getAdvancedFilterList(store.getState())[0]?.criteria).toEqual([
      { type: 'PARENT', value: { string: 'root' } },
      { type: 'TAG', value: { string: 'OR', list: ['errand'] } },
    ]),
  );
});
