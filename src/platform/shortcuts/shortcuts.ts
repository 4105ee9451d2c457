import { addListener, initial, isSupported, setItems } from 'expo-quick-actions';
import type { Shortcuts } from './types';

/** In a browser the package has no shortcuts, and says so. */
export function createShortcuts(): Shortcuts {
  // The package keeps it for ever, and it would open quick add again at the next sign-in.
  let waiting = initial ?? null;
  return {
    setItems: async (shortcuts) => setItems([...shortcuts]),
    async getInitialShortcut() {
      const shortcut = waiting;
      waiting = null;
      return shortcut;
    },
    isSupported: async () => isSupported(),
    subscribe(onPicked) {
      const subscription = addListener(onPicked);
      return () => subscription.remove();
    },
  };
}
