import { useEffect, useEffectEvent, useState } from 'react';
import { useDispatch, useSelector, useStore } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isValidEmailAddress } from '@/core/utils';
import { getAuthProviders, getMessage, signIn } from '@/operations/account';
import { useAlert } from '@/ui/kit/dialogs';
import { AuthButton } from './AuthButton';
import { AuthPage } from './AuthPage';
import { EmailInput, PasswordInput } from './inputs';

const getAuthError = (state: RootState) => state.authReducer.authError;

/** Asks for the address first, and for the password only when the account has one. */
export function SignIn() {
  const dispatch = useDispatch<AppDispatch>();
  const { getState } = useStore<RootState>();
  const { createSingleButtonAlert } = useAlert();
  const authError = useSelector(getAuthError);
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [isPasswordStep, setPasswordStep] = useState(false);
  const [isLoading, setLoading] = useState(false);

  const showError = (message: string) => createSingleButtonAlert('Error', message, 'OK', undefined, true);

  const showAuthError = useEffectEvent((message: string) => {
    setLoading(false);
    showError(message);
  });
  useEffect(() => {
    if (authError) showAuthError(authError);
  }, [authError]);

  async function findPassword() {
    if (!isValidEmailAddress(username)) return showError('Your Email is not valid.');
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

  async function login() {
    if (!username || !password) {
      return createSingleButtonAlert(
        'Wrong Input!',
        'Username or password field cannot be empty.',
        'OK',
        undefined,
      );
    }
    setLoading(true);
    try {
      await dispatch(signIn({ email: username, password }));
    } catch {
      // A new text in the store shows itself; the same one once more does not.
      if (authError && getAuthError(getState()) === authError) showError(authError);
    }
    setLoading(false);
  }

  function submit() {
    if (isLoading) return;
    if (isPasswordStep) login();
    else findPassword();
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
