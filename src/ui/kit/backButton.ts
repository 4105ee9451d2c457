import { useEffect } from 'react';
import { listenToBackPresses } from './backPresses';
import { useEvent } from './useEvent';

/**
 * Listens to the phone's back button, or the browser's Back and Escape, for as long as there is a handler. The
 * newest handler comes first. Answering true uses the press up; otherwise the next handler gets it.
 */
export function useBackButton(handler: (() => boolean) | null): void {
  const onPress = useEvent(() => handler?.() ?? false);
  const isListening = handler !== null;
  useEffect(() => {
    if (isListening) return listenToBackPresses(onPress);
  }, [isListening]);
}
