import { BackHandler } from 'react-native';

/** The newest listener comes first; the one that answers true has used the press. No phone has an Escape of its own. */
export function listenToBackPresses(listener: (isEscape: boolean) => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => listener(false));
  return () => subscription.remove();
}
