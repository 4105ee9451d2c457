import { BackHandler } from 'react-native';

/** The newest listener comes first; the one that answers true has used the press. */
export function listenToBackPresses(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
}
