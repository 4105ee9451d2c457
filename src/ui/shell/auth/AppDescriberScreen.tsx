/*
 * Shows an introduction and then, on a second page, how to get an account. Both pages live in one
 * route, told apart by local state, so the back arrow and the main button either change that state
 * or navigate. The second page's text, label and target come together from one choice, so they
 * can't disagree.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { opensAccountsHere, webUrl } from '@/core/shared/configuration';
import { ChessPicture } from '@/ui/kit/pictures';
import { useTheme } from '@/ui/kit/theme';
import { goBack, navigate } from '@/ui/shell/navigation/reference';
import { AuthButton, HaveAccountButton } from './AuthButton';
import { AuthPage, FreeSpace } from './AuthPage';
import { AuthScreens } from './authScreens';

/**
 * Leaves the bare host for the sentence below. The scheme has to go first: cutting at the first
 * slash before that would leave only "https:".
 */
const webDomain = webUrl.replace(/^[a-z]+:\/\//, '').replace(/\/.*$/, '');

/**
 * A function, so that opensAccountsHere is asked on each render and not once when the module
 * loads.
 */
const getPageOnAccounts = () =>
  opensAccountsHere()
    ? {
        text: 'Your account and your tasks stay on this device. Any email address and password will do: the first sign-in opens the account.',
        label: 'OPEN AN ACCOUNT',
        screen: AuthScreens.SignInWithEmail,
      }
    : {
        text: `This is a companion app to the desktop version of Zentimo. In order to access this app, you need to sign up at ${webDomain} using a desktop browser.`,
        label: 'EMAIL ME THE LINK',
        screen: AuthScreens.SignUp,
      };

/** Says in two pages what the app is, and how to come to an account. */
export function AppDescriberScreen() {
  const { typography } = useTheme();
  const [page, setPage] = useState(1);
  // On page 1, back leaves the screen and the button turns to page 2; on page 2, back returns to
  // page 1 and the button opens the chosen screen.
  const isFirstPage = page === 1;
  const { text, label, screen } = getPageOnAccounts();

  return (
    <AuthPage onBack={isFirstPage ? goBack : () => setPage(1)}>
      <FreeSpace>
        {isFirstPage ? (
          <>
            <ChessPicture />
            <Text role="heading" style={[typography.semiBold20px, styles.heading]}>
              Imagine if your schedule was curated for you
            </Text>
            <Text style={[typography.normal16px, styles.text]}>
              Imagine your to-do list shrinking to fit your day, getting intelligent reminders at the right
              times and knowning that you are in control.
            </Text>
          </>
        ) : (
          <Text style={[typography.normal18px, styles.text]}>{text}</Text>
        )}
      </FreeSpace>
      <AuthButton
        look="outlined"
        label={isFirstPage ? 'Continue' : label}
        onPress={() => (isFirstPage ? setPage(2) : navigate(screen))}
      />
      <HaveAccountButton />
    </AuthPage>
  );
}

const styles = StyleSheet.create({
  heading: { marginTop: 32, color: '#fff', textAlign: 'center' },
  text: { marginTop: 16, color: '#fff', textAlign: 'center' },
});
