import { useIsFocused, useNavigation } from '@react-navigation/native';
import { type ReactNode, useContext, useState } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { LOGO_BG_COLOR_2022 } from '@/core/colors';
import { useBackButton } from '@/ui/kit/backButton';
import { BackArrowButton } from '@/ui/kit/buttons/headerButtons';
import { useInert } from '@/ui/kit/useInert';
import { goBack } from '@/ui/shell/navigation/reference';

interface AuthPageProps {
  /** Where there is no page to go back to, only a page with its own way back has the arrow. */
  readonly onBack?: () => void;
  readonly children: ReactNode;
}

/** The frame of every sign-in screen: a column that scrolls when the window is low. */
export function AuthPage({ onBack, children }: AuthPageProps) {
  // These pages are drawn under the status bar.
  const top = useContext(SafeAreaInsetsContext)?.top ?? 0;
  const navigation = useNavigation();
  // Later the answer would be about the pages that were opened over this one.
  const [canGoBack] = useState(() => navigation.canGoBack());
  const back = onBack ?? (canGoBack ? goBack : undefined);
  // A page that another one covers is still there, and would use up that page's presses.
  const isFocused = useIsFocused();
  const page = useInert(!isFocused);
  useBackButton(
    isFocused && back
      ? (isEscape) => {
          if (isEscape) return false;
          back();
          return true;
        }
      : null,
  );
  return (
    <View ref={page} tabIndex={-1} style={styles.page}>
      <KeyboardAvoidingView behavior="padding" style={[styles.fill, { paddingTop: top }]}>
        <View style={styles.header}>{back && <BackArrowButton onPress={back} color="#fff" />}</View>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
          <View role="main" style={styles.column}>
            {children}
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
    </View>
  );
}

/** Takes the height that the rest of the page leaves, and centres its content in it. */
export function FreeSpace({ children }: { readonly children: ReactNode }) {
  return <View style={styles.freeSpace}>{children}</View>;
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: LOGO_BG_COLOR_2022, outlineStyle: 'solid', outlineWidth: 0 },
  fill: { flex: 1 },
  header: { height: 54, paddingHorizontal: 16, justifyContent: 'center' },
  content: { flexGrow: 1, alignItems: 'center' },
  column: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 440,
    maxHeight: 800,
    marginVertical: 'auto',
    justifyContent: 'center',
    paddingHorizontal: 24,
    paddingBottom: 32,
    gap: 16,
  },
  freeSpace: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
});
