// @vitest-environment jsdom
import { act, cleanup, configure, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { startTestApp } from '@tests/support/app';
import { Provider, useSelector } from 'react-redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getIsUserLogin } from '@/core/selectors';
import { databaseError } from '@/platform/documents/errors';
import { DialogHost } from '@/ui/kit/dialogs';
import { AuthenticationNavigator } from '@/ui/shell/auth/AuthenticationNavigator';
import { useAccountSetUp, useFirstLoad } from '@/ui/shell/auth/accountEffects';

/** Stands for the main component. */
function App() {
  // Both hooks sit above the switch, so they stay mounted whichever branch is shown, while the
  // navigator and its form go away as soon as the selector turns truthy.
  useFirstLoad();
  useAccountSetUp();
  return useSelector(getIsUserLogin) ? 'The drawer' : <AuthenticationNavigator />;
}

// Passwords are hashed slowly on purpose, and a busy machine takes longer still.
configure({ asyncUtilTimeout: 5000 });
// A single test chains many waits of up to 5 seconds, so its own limit has to be well above one of
// them.
vi.setConfig({ testTimeout: 20_000 });

// The navigators measure themselves, and jsdom has nothing to measure.
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
);

let app: Awaited<ReturnType<typeof startTestApp>>;
beforeEach(async () => {
  // The account goes through the same accounts object that the screens use. Signing out afterwards
  // makes each test begin at the navigator with one known user.
  app = await startTestApp();
  // The password ends in a space on purpose: a test below expects 'a b' to be refused and 'a b '
  // to be accepted.
  await app.accounts.createUserWithEmailAndPassword('ann@example.com', 'a b ');
  await app.accounts.signOut();
  render(
    <Provider store={app.store}>
      <App />
      <DialogHost />
    </Provider>,
  );
});
// Takes the tree down so that the next test's queries meet one app only, and puts back
// EXPO_PUBLIC_SERVICE, which some tests set.
afterEach(() => {
  cleanup();
  vi.unstubAllEnvs();
});

/**
 * Waits for the button, so it can follow directly on a step that changes the screen. Two buttons
 * of the same name would make it throw.
 */
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
/**
 * Replaces the whole value with one change event; nothing is appended to what the field held.
 */
const type = async (label: string, text: string) =>
  fireEvent.change(await screen.findByLabelText(label), { target: { value: text } });
/**
 * Does not wait: the field must already be on the screen, which a preceding type or
 * findByLabelText ensures.
 */
const submit = (label: string) => fireEvent.keyDown(screen.getByLabelText(label), { key: 'Enter' });

/** Waits for the one alert that shows the text, and closes it. */
async function confirmAlert(text: string) {
  await screen.findByText(text);
  // The text alone would not show that a second dialog is open beside the first.
  expect(await screen.findAllByRole('dialog')).toHaveLength(1);
  await press('OK');
  // Waiting until the dialog has gone matters when the same text is expected twice in a row:
  // otherwise the next call could match the old alert.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
}

/**
 * Ends at the address step without waiting for its field; the type call that follows does that.
 */
async function openSignIn() {
  await press('I ALREADY HAVE A ZENTIMO ACCOUNT');
  await press('Sign in with email');
}

test('the way in', async () => {
  await openSignIn();

  await type('Your Email Address', 'ann');
  submit('Your Email Address');
  await confirmAlert('Your Email is not valid.');

  // The spaces around the address must not count: the form goes on to the password step.
  await type('Your Email Address', ' ann@example.com ');
  submit('Your Email Address');
  await screen.findByLabelText('Your Password');
  await press('login');
  await confirmAlert('Username or password field cannot be empty.');

  await type('Your Password', 'a b');
  // The address can still be edited in the password step and is checked again on login. The
  // password is wrong here too, yet the alert is about the address.
  await type('Your Email Address', 'not an address');
  submit('Your Password');
  await confirmAlert('Your Email is not valid.');

  await type('Your Email Address', 'ann@example.com');
  // The second round shows that a failed login leaves the form usable. The password still lacks
  // its last space, so trimming the stored one would make this pass wrongly.
  for (let attempt = 0; attempt < 2; attempt += 1) {
    submit('Your Password');
    await confirmAlert('Login failed');
  }

  await type('Your Password', 'a b ');
  submit('Your Password');
  await screen.findByText('The drawer');
});

test('the form is busy until the account has come, and says why it does not', async () => {
  await openSignIn();
  await type('Your Email Address', 'ann@example.com');
  submit('Your Email Address');
  await type('Your Password', 'a b ');
  // Looks the button up anew on each call and throws if it is missing, so each use also checks
  // that the form is still on the screen.
  const isBusy = () => screen.getByRole('button', { name: 'login' }).getAttribute('aria-busy') === 'true';

  app.service.setOnline(false);
  submit('Your Password');
  await confirmAlert('The server cannot be reached.');
  app.service.setOnline(true);

  // The watch is accepted but never answers, so the account stays pending until the test plays an
  // answer by hand.
  const watch = vi.spyOn(app.service.documents, 'watchDocument').mockReturnValue(() => {});
  // Only observes: the real sign-in still runs, and its promise is picked up in the loop.
  const signIn = vi.spyOn(app.accounts, 'signInWithEmailAndPassword');
  type Listener = Parameters<typeof app.service.documents.watchDocument>;
  vi.stubEnv('EXPO_PUBLIC_SERVICE', 'firebase');
  const notLoaded = 'Your account could not be loaded. Check your connection and try again.';
  // Each row pairs an alert with the answer that causes it. A missing document counts as an
  // account not set up only if the snapshot is confirmed; an unconfirmed one is treated like an
  // error.
  const answers: [text: string, answer: (listener: Listener) => void][] = [
    [
      'Your account is not set up yet. Please start with the web app.',
      ([, onSnapshot]) => onSnapshot({ id: 'ann', data: undefined }),
    ],
    [notLoaded, ([, onSnapshot]) => onSnapshot({ id: 'ann', data: undefined, isUnconfirmed: true })],
    [notLoaded, ([, , onError]) => onError?.(databaseError('unavailable', 'Down.'))],
  ];
  for (const [text, answer] of answers) {
    submit('Your Password');
    // Waits for this round's sign-in inside act, so its state updates are applied. The button must
    // still be busy then, because the account itself has not answered.
    await act(() => signIn.mock.results.at(-1)?.value);
    expect(isBusy()).toBe(true);
    // The latest call holds the listeners of the current attempt; those of earlier rounds are
    // finished with.
    act(() => watch.mock.lastCall && answer(watch.mock.lastCall));
    await confirmAlert(text);
    expect(isBusy()).toBe(false);
  }

  // With the real watch back, the same form signs in, so the three failures have left nothing
  // blocked.
  watch.mockRestore();
  submit('Your Password');
  await screen.findByText('The drawer');
});

test('an address that cannot sign in with a password stays in its step', async () => {
  const getMethods = vi.spyOn(app.accounts, 'fetchSignInMethodsForEmail');
  await openSignIn();
  await type('Your Email Address', 'ann@example.com');

  // Each Once value serves a single press: first the lookup fails and its own message is shown,
  // then it succeeds without offering a password.
  getMethods.mockRejectedValueOnce(new Error('Too many requests.'));
  await press('Continue With Email');
  await confirmAlert('Too many requests.');

  getMethods.mockResolvedValueOnce(['google.com']);
  await press('Continue With Email');
  await confirmAlert('cannot login.Check your email and try again.');
  expect(screen.queryByLabelText('Your Password')).toBeNull();
});

test('a newcomer is led to the form that opens an account', async () => {
  // Without the 'firebase' setting this way ends in a button that opens the account, and a
  // password is asked for; the next test gets the e-mail link instead.
  await press('Continue');
  await press('Continue');
  await press('OPEN AN ACCOUNT');
  await type('Your Email Address', 'eve@example.com');
  submit('Your Email Address');
  await type('Your Password', 'c d');
  submit('Your Password');
  await screen.findByText('The drawer');
});

test('signing up with the cloud: the form stays until the e-mail has gone out', async () => {
  vi.stubEnv('EXPO_PUBLIC_SERVICE', 'firebase');
  await press('Continue');
  await press('Continue');
  // Goes back one step, so the third press repeats the second instead of leading further.
  history.back();
  await press('Continue');
  await press('EMAIL ME THE LINK');
  await type('Your Email Address', 'eve@example.com');
  submit('Your Email Address');
  await confirmAlert('No e-mail is sent here. Sign in with any address and password.');

  // The address is not typed again: the second submit works only if the form kept it through the
  // alert.
  app.service.sendEmail(true);
  submit('Your Email Address');
  await screen.findByText('Check your email!');
  screen.getByText('eve@example.com');
  // Both submits reached the server, including the one that ended in the alert.
  expect(app.getRequests('registerEmail').map(({ body }) => body)).toEqual([
    { email: 'eve@example.com', registerEmail: true },
    { email: 'eve@example.com', registerEmail: true },
  ]);
});

/** An account as the cloud service opens it: the web app adds the calendar settings later. */
async function signInWithoutSettings() {
  const { uid } = (await app.accounts.signInWithEmailAndPassword('ann@example.com', 'a b ')).user;
  const path = `users/${uid}`;
  const { data } = await app.service.documents.readDocument(path);
  const { calendarSettings, ...others } = data ?? {};
  // Writes the document whole, without calendarSettings; an update with the other fields would
  // leave the settings in place.
  await app.service.documents.batch().set(path, others).commit();
  // Hands the settings back as a function, so the caller decides when they arrive.
  return () => app.service.documents.batch().update(path, { calendarSettings }).commit();
}

test('an account without settings is sent to the web app, and let in once it has them', async () => {
  const addSettings = await signInWithoutSettings();
  await screen.findByText('Welcome to Zentimo!');
  await screen.findByText('No e-mail is sent here. Sign in with any address and password.');
  expect(screen.queryByText('Check your email!')).toBeNull();

  // Nothing but the document changes here: the screen must react to it without another sign-in.
  await addSettings();
  await screen.findByText('The drawer');
  expect(app.accounts.currentUser).not.toBeNull();
});

test('leaving the page of an account without settings signs out', async () => {
  await signInWithoutSettings();
  await screen.findByText('Welcome to Zentimo!');
  await press('Back');
  await waitFor(() => expect(app.accounts.currentUser).toBeNull());
});
