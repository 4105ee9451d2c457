import type { RouteProp } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { getIsUserLogin } from '@/core/selectors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import { getLastRegistration, type Registration, signOut } from '@/operations/account';
import { EmailIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import type { RouteParams } from '@/ui/shell/navigation/reference';
import { AuthPage, FreeSpace } from './AuthPage';

interface EmailSentScreenProps {
  readonly route: RouteProp<Record<string, RouteParams | undefined>>;
}

/**
 * Sends people to the web app, where accounts are set up. It can open before the server has answered whether
 * the e-mail went out, and says so only when it did.
 */
export function EmailSentScreen({ route }: EmailSentScreenProps) {
  const dispatch = useDispatch<AppDispatch>();
  const email = route.params?.email;
  const registration = useRegistration(email);
  const text = useScaledText();

  useEffect(() => () => dispatch(signOutUnlessSetUp()), [dispatch]);

  return (
    <AuthPage>
      <FreeSpace>
        <Text role="heading" style={text(26, 'bold')}>
          Welcome to Zentimo!
        </Text>
        <View style={styles.lines}>
          <Text style={text(16)}>Please start with the web app</Text>
          <Text style={text(16)}> to set up your account first.</Text>
        </View>
        <EmailIcon hexColor="#5385CC" />
        <View role="status" style={[styles.lines, styles.outcome]}>
          {registration?.isSent && (
            <>
              <Text style={text(18, 'bold')}>Check your email!</Text>
              <Text style={text(16)}>We’ve sent an email to:</Text>
              <Text style={text(16, 'bold')}>{email}</Text>
            </>
          )}
          {registration?.isSent === false && <Text style={text(16)}>{registration.message}</Text>}
        </View>
      </FreeSpace>
    </AuthPage>
  );
}

/** An account that was set up meanwhile has opened the app, and stays signed in. */
const signOutUnlessSetUp = (): Operation => (dispatch, getState) => {
  // A refusal has been shown already.
  if (!getIsUserLogin(getState())) dispatch(signOut()).catch(() => {});
};

/** No value until the server has answered. */
function useRegistration(email: string | undefined): Registration | undefined {
  const [registration, setRegistration] = useState<Registration>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another address means another request
  useEffect(() => {
    let isShown = true;
    void getLastRegistration()?.then((outcome) => isShown && setRegistration(outcome));
    return () => {
      isShown = false;
    };
  }, [email]);
  return registration;
}

/** The styles of texts that grow with the window, up to that of a tablet. */
function useScaledText() {
  const { width } = useWindowDimensions();
  const { typography } = useTheme();
  const scale = Math.min(Math.max(width / 390, 0.8), 1.25);
  return (size: number, weight: 'normal' | 'bold' = 'normal') => [
    typography[weight === 'bold' ? 'semiBold16px' : 'normal16px'],
    styles.text,
    { fontSize: size * scale, lineHeight: size * scale * 1.35 },
  ];
}

const styles = StyleSheet.create({
  lines: { marginVertical: 24, alignItems: 'center' },
  outcome: { minHeight: 96, gap: 8 },
  text: { color: '#fff', textAlign: 'center' },
});
