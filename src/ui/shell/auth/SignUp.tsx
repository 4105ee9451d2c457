/*
 * Takes an address, checks it, and dispatches the registration that sends the e-mail. The form is
 * busy until the answer comes; a refusal is shown as an alert, and success leads to the EmailSent
 * screen with the address as its parameter.
 */
import { useState } from 'react';
import { useDispatch } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import { isValidEmailAddress } from '@/core/utils';
import { registerEmailAndSendEmail } from '@/operations/account';
import { useAlert } from '@/ui/kit/dialogs';
import { getNavigationRouteName, navigate } from '@/ui/shell/navigation/reference';
import { AuthButton, HaveAccountButton } from './AuthButton';
import { AuthPage } from './AuthPage';
import { AuthScreens } from './authScreens';
import { EmailInput } from './inputs';

/** Asks for the e-mail that leads to the web app, where accounts are set up. */
export function SignUp() {
  const dispatch = useDispatch<AppDispatch>();
  const { createSingleButtonAlert } = useAlert();
  const [username, setUsername] = useState('');
  const [isLoading, setLoading] = useState(false);

  const showError = (message: string) => createSingleButtonAlert('Error', message, 'OK', undefined, true);

  async function submit() {
    // The keyboard's submit key and the button both end up here, so this check keeps a second
    // request from starting during the first.
    if (isLoading) return;
    if (!isValidEmailAddress(username)) return showError('Please Enter Valid Email Address!');
    setLoading(true);
    const registration = await dispatch(registerEmailAndSendEmail(username, true));
    // Comes before the outcome is looked at, so the form is usable again after a refusal and also
    // when someone returns to it.
    setLoading(false);
    if (!registration.isSent) return showError(registration.message);
    // The answer can take long, and whoever left the form meanwhile is not called away.
    if (getNavigationRouteName() === AuthScreens.SignUp) navigate(AuthScreens.EmailSent, { email: username });
  }

  return (
    <AuthPage>
      <EmailInput email={username} onChange={setUsername} onSubmit={submit} />
      <AuthButton label="Continue" isLoading={isLoading} onPress={submit} />
      <HaveAccountButton />
    </AuthPage>
  );
}
