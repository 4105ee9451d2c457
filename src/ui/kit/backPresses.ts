import { followBrowserBack } from './browserHistory';
import { isForComposedText } from './composedText';

type Listener = (isEscape: boolean) => boolean;

/** The newest last. */
let listeners: readonly Listener[] = [];
let isConsumed = false;

const press = (isEscape: boolean) => [...listeners].reverse().some((listener) => listener(isEscape));

/** Escape is a back button too, but ends only what is open or going on. */
function handleKeyDown(event: KeyboardEvent): void {
  if (isForComposedText(event)) {
    // The text field uses it up. Some browsers don't even name it until it goes up.
    isConsumed = true;
    return;
  }
  if (event.key !== 'Escape') return;
  if (!event.repeat) isConsumed = press(true);
  if (isConsumed) stop(event);
}

/** The modal of react-native-web closes when the key goes up, so a press that was used must not reach it. */
function handleKeyUp(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || !isConsumed) return;
  isConsumed = false;
  stop(event);
}

function stop(event: KeyboardEvent): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

let isAttached = false;

/** The newest listener comes first; the one that answers true has used the press. */
export function listenToBackPresses(listener: Listener): () => void {
  if (!isAttached) {
    isAttached = true;
    window.addEventListener('keydown', handleKeyDown, true);
    window.addEventListener('keyup', handleKeyUp, true);
    followBrowserBack(() => press(false));
  }
  listeners = [...listeners, listener];
  return () => {
    listeners = listeners.filter((each) => each !== listener);
  };
}
