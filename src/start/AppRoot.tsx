/*
 * Starting the app runs once, when this module loads, and its promise feeds the state of the root
 * component. That state is empty while starting, then holds either the app or the error that
 * stopped it. The app's store, platform and persistor are handed down through the providers around
 * the main screens, which mount once the fonts and the restored fields are there.
 */
import { memo, type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { Provider } from 'react-redux';
import type { Persistor } from '@/core/store/snapshot';
import { PlatformProvider } from '@/ui/kit/platform';
import '@/ui/kit/strayDrops';
import { useAppFonts } from '@/ui/kit/useAppFonts';
import { AppSafeAreaContainer } from '@/ui/shell/frame/AppSafeAreaContainer';
import { AppStatusBar } from '@/ui/shell/frame/AppStatusBar';
import { DismissKeyboard } from '@/ui/shell/frame/DismissKeyboard';
import { ErrorBoundary } from './ErrorBoundary';
import { MainApp } from './MainApp';
import { type App, startApp } from './startApp';

// Once for each process, before anything is drawn.
const starting = startApp();

/** Draws nothing until the fields stored on the device are back, so that no screen starts from empty ones. */
function RestoredGate({ persistor, children }: { persistor: Persistor; children: ReactNode }) {
  // React calls both functions detached from the persistor, so neither may rely on `this`. Until
  // the gate opens the children are not mounted, and their effects wait too.
  return useSyncExternalStore(persistor.subscribe, persistor.isRestored) ? children : null;
}

export const AppRoot = memo(function AppRoot() {
  const [app, setApp] = useState<App | Error>();
  const hasFonts = useAppFonts();
  useEffect(() => {
    // A rejection becomes state as well. What is not an Error gets wrapped, since the `instanceof`
    // checks below tell failure from success: a rejection with 'disk full' turns into an Error
    // with that message.
    starting.then(setApp, (error: unknown) =>
      setApp(error instanceof Error ? error : new Error(String(error))),
    );
  }, []);
  useEffect(() => {
    if (app && !(app instanceof Error)) app.platform.device.hideSplashScreen();
  }, [app]);

  // Comes before the check for fonts, so the message does not wait for them. The error boundary
  // cannot enclose it, because its reporter belongs to a started app.
  if (app instanceof Error) {
    return (
      <View style={styles.failure}>
        <Text style={styles.failureText}>Zentimo could not start on this device.</Text>
        <Text style={styles.failureText}>{app.message}</Text>
      </View>
    );
  }
  if (!app || !hasFonts) return null;
  return (
    <ErrorBoundary reporter={app.platform.reporter}>
      <GestureHandlerRootView style={styles.fill}>
        <Provider store={app.store}>
          <PlatformProvider platform={app.platform}>
            <RestoredGate persistor={app.persistor}>
              <AppStatusBar />
              <AppSafeAreaContainer>
                <DismissKeyboard>
                  <MainApp />
                </DismissKeyboard>
              </AppSafeAreaContainer>
            </RestoredGate>
          </PlatformProvider>
        </Provider>
      </GestureHandlerRootView>
    </ErrorBoundary>
  );
});

const styles = StyleSheet.create({
  fill: { flex: 1 },
  failure: {
    flex: 1,
    justifyContent: 'center',
    alignItems: 'center',
    padding: 24,
    gap: 8,
    backgroundColor: '#fff',
  },
  // In dark mode Android would write in white.
  failureText: { color: '#000' },
});
