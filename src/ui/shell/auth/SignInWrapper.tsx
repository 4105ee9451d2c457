/*
 * Offers the ways to sign in. Google sign-in runs here, with a busy line while it lasts, and its
 * result decides whether to move on; the e-mail button only navigates to the form that does the
 * work.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useDispatch } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import { signInWithGoogle } from '@/operations/account';
import { useAlert } from '@/ui/kit/dialogs';
import { EmailMark, GoogleMark, SmallLogo } from '@/ui/kit/pictures';
import { useTheme } from '@/ui/kit/theme';
import { goBack, navigate } from '@/ui/shell/navigation/reference';
import { AuthButton } from './AuthButton';
import { AuthPage, FreeSpace } from './AuthPage';
import { AuthScreens } from './authScreens';

/** Signing in with Google, and the way to signing in with an e-mail address. */
export function SignInWrapper() {
  const dispatch = useDispatch<AppDispatch>();
  const { createSingleButtonAlert } = useAlert();
  const { typography } = useTheme();
  const [isBusy, setBusy] = useState(false);

  async function signIn() {
    setBusy(true);
    try {
      // Only a new user is taken to another page from here. For an existing one the function just
      // ends, and this screen doesn't navigate.
      const { isNewUser, emailAddress } = await dispatch(signInWithGoogle());
      if (isNewUser) navigate(AuthScreens.EmailSent, { email: emailAddress });
    } catch {
      // Whatever failed, the message is the same; the error itself isn't read.
      createSingleButtonAlert('Login Error!', undefined, 'OK', undefined);
    }
    // Reached after success and failure alike, since the catch block doesn't throw the error on.
    setBusy(false);
  }

  return (
    <AuthPage>
      <FreeSpace>
        <SmallLogo />
      </FreeSpace>
      {isBusy && (
        <Text role="status" style={[typography.normal16px, { color: 'yellow', textAlign: 'center' }]}>
          One moment...
        </Text>
      )}
      <AuthButton look="plain" label="ARE YOU NEW TO ZENTIMO?" onPress={goBack} />
      <AuthButton label="Sign in with Google" labelColor="#000" picture={<GoogleMark />} onPress={signIn} />
      <AuthButton
        look="outlined"
        label="Sign in with email"
        picture={<EmailMark />}
        onPress={() => navigate(AuthScreens.SignInWithEmail)}
      />
    </AuthPage>
  );
}
