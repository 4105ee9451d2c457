import { followBrowserBack } from './browserHistory';

type Listener = (isEscape?: boolean) => boolean;

/** The newest last. */
let listeners: readonly Listener[] = [];
let isConsumed = false;

const press = (isEscape?: boolean) => [...listeners].reverse().some((listener) => listener(isEscape));

/** Escape is a back button too, but ends only what is open or going on. */
function handleKeyDown(event: KeyboardEvent): void {
  // Escape also ends the input of composed characters, and is then meant for the text field.
  if (event.key !== 'Escape' || event.isComposing) return;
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
    followBrowserBack(() => press());
  }
  listeners = [...listeners, listener];
  return () => {
    listeners = listeners.filter((each) => each !== listener);
  };
}
