import { useEffect } from 'react';
import { listenToBackPresses } from './backPresses';
import { useEvent } from './useEvent';

/**
 * Listens to the phone's back button, or the browser's Back and Escape, for as long as there is a handler. The
 * newest handler comes first. Answering true uses the press up; otherwise the next handler gets it. Escape leaves no
 * screen: a handler that would do so is told.
 */
export function useBackButton(handler: ((isEscape: boolean) => boolean) | null): void {
  const onPress = useEvent((isEscape: boolean) => handler?.(isEscape) ?? false);
  const isListening = handler !== null;
  useEffect(() => {
    if (isListening) return listenToBackPresses(onPress);
  }, [isListening]);
}
