// @vitest-environment jsdom
import { render, screen } from '@testing-library/react';
import { Provider, useSelector } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { ActionType } from '@/core/store/actionTypes';
import { createAppStore } from '@/core/store/createAppStore';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { createMemoryStorage } from '@/platform/documents/embedded/memoryStorage';
import { createEmbeddedService } from '@/platform/embeddedService';
import { createDeviceStorage } from '@/platform/storage/deviceStorage';

// What an app has persisted outlives it here, so each test has to begin with empty storage.
beforeEach(() => localStorage.clear());

/**
 * Each call has empty documents and accounts of its own, while the device's storage is shared. A
 * second call therefore acts as a restart in which nothing but the persisted state comes back.
 */
function start() {
  const service = createEmbeddedService({
    documentStorage: createMemoryStorage(),
    accountStorage: createMemoryStorage(),
    newAccountDocuments: () => ({}),
  });
  return { service, ...createAppStore({ ...service, storage: createDeviceStorage() }) };
}

test('the store follows the accounts service', async () => {
  const { service, store } = start();
  const getUid = () => store.getState().firebase.auth.uid;
  const { user } = await service.app.auth().signInWithEmailAndPassword('a@example.com', 'a password');
  await vi.waitFor(() => expect(getUid()).toBe(user.uid));
  await service.app.auth().signOut();
  await vi.waitFor(() => expect(getUid()).toBeUndefined());
});

test('timestamps survive a restart', async () => {
  const first = start();
  // The restore has to be over before the dispatch, so that it cannot interfere with the list that
  // is to be saved.
  await first.persistor.whenRestored;
  const createdAt = first.service.documents.now();
  const rootAndInboxList = [{ id: 'root', createdAt }];
  first.store.dispatch({ type: ActionType.UPDATE_ROOT_INBOX_LIST, payload: { rootAndInboxList } });
  await first.persistor.flush();

  const second = start();
  await second.persistor.whenRestored;
  const [root] = second.store.getState().taskReducer.rootAndInboxList;
  // A timestamp restored as plain data would have no isEqual, so this checks its type as well as
  // its value.
  expect(root?.createdAt?.isEqual(createdAt)).toBe(true);
});

const redraws: string[] = [];

function Panel() {
  const { mainLeftPaneSelectedId, online } = useSelector((state: RootState) => state.applicationReducer);
  const text = `${mainLeftPaneSelectedId} ${online}`;
  // Records each rendering, including those that are replaced before anyone could see them.
  redraws.push(text);
  return text;
}

test('the dispatches of one batch redraw the screens once', async () => {
  const { store } = start();
  render(
    <Provider store={store}>
      <Panel />
    </Provider>,
  );
  // Dispatched one by one, the two actions could draw the panel in between, with the text 'today
  // true'. The list of redraws below has no room for that.
  const select: Operation = (dispatch, _getState, { batch }) =>
    batch(() => {
      dispatch({ type: ActionType.MAIN_LEFT_PANE_SELECTED_ID, payload: 'today' });
      dispatch({ type: ActionType.SET_ONLINE, payload: false });
    });
  store.dispatch(select);
  await screen.findByText('today false');
  expect(redraws).toEqual(['null true', 'today false']);
});
