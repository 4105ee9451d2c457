import { startTestTab, type TestTab } from '@tests/support/tab';
import { beforeEach, expect, test, vi } from 'vitest';
import { getUser } from '@/core/selectors';
import {
  linkAnonymousSignupToEmailPassword,
  linkAnonymousSignupToGoogleAccount,
  updateEmail,
  updateOnBoardingStep,
  updateUser,
} from '@/operations/account';
import type { SignInResult } from '@/platform/accounts/types';

let tab: TestTab;
beforeEach(async () => {
  tab = await startTestTab();
});

const getStoredUser = () => getUser(tab.store.getState());

test('changes of the user reach the document and come back into the store', async () => {
  tab.store.dispatch(updateUser({ onBoardingInfo: { skip: true } }));
  await vi.waitFor(() => expect(getStoredUser()?.onBoardingInfo?.skip).toBe(true));
  for (const step of ['STEP3', 'STEP9']) tab.store.dispatch(updateOnBoardingStep(step));
  await vi.waitFor(() =>
    expect(getStoredUser()?.onBoardingInfo).toEqual({ skip: true, onBoardingStep: 'STEP3' }),
  );

  tab.store.dispatch(updateEmail('new@example.com'));
  await vi.waitFor(() => expect(getStoredUser()?.email).toBe('new@example.com'));
  expect(tab.accounts.currentUser?.email).toBe('new@example.com');
});

test('a taken address changes neither side, and the user reads why', async () => {
  vi.spyOn(tab.accounts, 'updateEmail').mockRejectedValue(new Error('This address is taken.'));
  tab.store.dispatch(updateEmail('bob@example.com'));
  await vi.waitFor(() => expect(tab.reports).toHaveLength(1));
  expect(tab.reports[0]?.error?.message).toMatchObject({ message: 'This address is taken.' });
  expect(getStoredUser()?.email).toBe('ann@example.com');
});

test.each([
  {
    name: 'an address and a password',
    operation: linkAnonymousSignupToEmailPassword('ann@example.org', 'a'),
    owner: { email: 'ann@example.org' },
  },
  {
    name: 'a Google account',
    operation: linkAnonymousSignupToGoogleAccount(),
    owner: { email: 'ann@example.net', firstName: 'Ann Lee', photo: 'ann.png' },
  },
])('an account without an owner is linked to $name', async ({ operation, owner }) => {
  const { currentUser: user } = tab.accounts;
  if (!user) throw new Error('Nobody is signed in.');
  const profile = { given_name: 'Ann', family_name: 'Lee', picture: 'ann.png', email: 'ann@example.net' };
  const result: SignInResult = { user, additionalUserInfo: { isNewUser: false, profile } };
  vi.spyOn(tab.accounts, 'linkWithEmailAndPassword').mockResolvedValue(result);
  vi.spyOn(tab.accounts, 'linkWithGoogle').mockResolvedValue(result);

  tab.store.dispatch(operation);
  await vi.waitFor(() => expect(tab.getRequests('initializeUserAfterLinkedToEmail')).toHaveLength(1));
  expect(getStoredUser()).toMatchObject(owner);
  expect(tab.getRequests('sendWelcomeEmailAfterSignupWithLinked')[0]?.body).toEqual({ email: owner.email });
});
