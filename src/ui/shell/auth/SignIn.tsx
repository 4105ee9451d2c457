import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getUser } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isValidEmailAddress } from '@/core/utils';
import {
  accountNotLoaded,
  clearAuthenticationError,
  getAuthProviders,
  getMessage,
  signIn,
} from '@/operations/account';
import { useAlert } from '@/ui/kit/dialogs';
import { useEvent } from '@/ui/kit/useEvent';
import { AuthButton } from './AuthButton';
import { AuthPage } from './AuthPage';
import { EmailInput, PasswordInput } from './inputs';

const getAuthError = (state: RootState) => state.authReducer.authError;

const invalidAddress = 'Your Email is not valid.';
/** Milliseconds. For a database that doesn't even say that it cannot be reached. */
const LONGEST_WAIT = 45_000;

/** Asks for the address first, and for the password only when the account has one. */
export function SignIn() {
  const dispatch = useDispatch<AppDispatch>();
  const { createSingleButtonAlert } = useAlert();
  const authError = useSelector(getAuthError);
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [isPasswordStep, setPasswordStep] = useState(false);
  const [isLoading, setLoading] = useState(false);

  const showError = (message: string) => createSingleButtonAlert('Error', message, 'OK', undefined, true);

  const showAuthError = useEvent((message: string) => {
    setLoading(false);
    showError(message);
  });
  useEffect(() => {
    if (authError) showAuthError(authError);
  }, [authError]);

  // An account that is not set up yet leads to another page, and from there back to this one.
  const user = useSelector(getUser);
  useEffect(() => {
    if (user) setLoading(false);
  }, [user]);
  const isSigningIn = isLoading && isPasswordStep;
  useEffect(() => {
    if (!isSigningIn) return;
    const timer = setTimeout(() => dispatch(accountNotLoaded()), LONGEST_WAIT);
    return () => clearTimeout(timer);
  }, [isSigningIn, dispatch]);

  async function findPassword() {
    if (!isValidEmailAddress(username)) return showError(invalidAddress);
    setLoading(true);
    try {
      const methods = await dispatch(getAuthProviders(username));
      if (methods.includes('password')) setPasswordStep(true);
      else showError('cannot login.Check your email and try again.');
    } catch (error) {
      showError(getMessage(error));
    }
    setLoading(false);
  }

  function login() {
    if (!username || !password) {
      return createSingleButtonAlert(
        'Wrong Input!',
        'Username or password field cannot be empty.',
        'OK',
        undefined,
      );
    }
    if (!isValidEmailAddress(username)) return showError(invalidAddress);
    // So that the same failure once more is shown too.
    dispatch(clearAuthenticationError());
    setLoading(true);
    // The form stays busy until the store has the user's document or a failure.
    dispatch(signIn({ email: username, password }));
  }

  function submit() {
    if (isLoading) return;
    if (isPasswordStep) login();
    else void findPassword();
  }

  return (
    <AuthPage>
      <EmailInput email={username} onChange={setUsername} onSubmit={submit} />
      {isPasswordStep && <PasswordInput onChange={setPassword} onSubmit={submit} />}
      <AuthButton
        label={isPasswordStep ? 'login' : 'Continue With Email'}
        isLoading={isLoading}
        onPress={submit}
      />
    </AuthPage>
  );
}
