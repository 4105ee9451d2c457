import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { getIsUserLogin } from '@/core/selectors';
import { getFrameColor } from './frameColors';

/** Keeps the app clear of the screen's notches and rounded corners. */
export function AppSafeAreaContainer({ children }: { readonly children: ReactNode }) {
  const isLogin = useSelector(getIsUserLogin);
  const backgroundColor = useSelector(getFrameColor);
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <SafeAreaView edges={isLogin ? allEdges : edgesOfSignIn} style={[styles.fill, { backgroundColor }]}>
        {children}
      </SafeAreaView>
    </SafeAreaProvider>
  );
}

const allEdges = ['top', 'right', 'bottom', 'left'] as const;
/** The sign-in screens reach up under the status bar. */
const edgesOfSignIn = ['right', 'bottom', 'left'] as const;

const styles = StyleSheet.create({ fill: { flex: 1 } });
