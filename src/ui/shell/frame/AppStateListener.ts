import { useEffect, useRef } from 'react';
import { AppState } from 'react-native';

/** Knows whether the app is on screen. Nothing depends on it so far. */
export function AppStateListener() {
  const appState = useRef(AppState.currentState);

  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => {
      appState.current = state;
    });
    return () => subscription.remove();
  }, []);
  return null;
}
