import { expect, vi } from 'vitest';
import { getUser, isAllDataLoaded } from '@/core/selectors';
import { setError } from '@/core/store/errors';
import type { ErrorRecord } from '@/core/store/state';
import { handleResponse } from '@/data/persistence/outcome';
import { persistFireStoreData } from '@/data/persistence/persist';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { followAccount, signIn } from '@/operations/account';
import { startTestApp } from './app';

/** For tests: the app with somebody signed in and all data loaded. Every report is taken up as it appears. */
export async function startTestTab(storages?: Parameters<typeof startTestApp>[0]) {
  const app = await startTestApp(storages);
  const { store, service, accounts } = app;
  const reports: ErrorRecord[] = [];
  store.subscribe(() => {
    const { error } = store.getState().taskReducer;
    if (!error) return;
    reports.push(error);
    store.dispatch(setError(null));
  });
  // Beside other tests, the first second may not do.
  const until = (condition: () => unknown) => vi.waitFor(() => expect(condition()).toBeTruthy(), 10_000);
  // An earlier start has left the sign-in, or another tab.
  const isReturning = await new Promise((resolve) => accounts.onAuthStateChanged(resolve));
  if (!isReturning) await store.dispatch(signIn({ email: 'ann@example.com', password: 'a' }));
  await until(() => store.getState().firebase.auth.uid);
  store.dispatch(followAccount());
  await until(() => getUser(store.getState()));
  store.dispatch(followAccount());
  await until(() => isAllDataLoaded(store.getState()));
  return {
    ...app,
    uid: store.getState().firebase.auth.uid ?? '',
    reports,
    /** As `writeChanges`, but tells the test what became of the write. */
    write(changes: ChangeSet & ServiceTexts, about?: readonly string[]): Promise<void> {
      const write = persistFireStoreData(store.getState, service.documents, changes, about);
      const { error, warning, info } = changes;
      const types = { successType: 'UPDATE_TASK_SUCCESS', errorType: 'UPDATE_TASK_ERROR' } as const;
      store.dispatch(handleResponse(write, { ...types, error, warning, info }));
      return write;
    },
  };
}

export type TestTab = Awaited<ReturnType<typeof startTestTab>>;
