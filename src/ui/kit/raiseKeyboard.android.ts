import { Keyboard, TextInput } from 'react-native';

/** Milliseconds after the window's opening. A keyboard that was granted at once is up by the first. */
const moments = [300, 800];

/**
 * A new window gets the focus a moment after it is shown, and Android raises no keyboard for a field that asks before.
 * So the field that has taken the focus since then asks again. The answer ends that.
 */
export function raiseKeyboard(): () => void {
  const fieldBelow = TextInput.State.currentlyFocusedInput();
  const timers = moments.map((moment) =>
    setTimeout(() => {
      const field = TextInput.State.currentlyFocusedInput();
      if (!field || field === fieldBelow || Keyboard.isVisible()) return;
      field.blur();
      field.focus();
    }, moment),
  );
  return () => timers.forEach(clearTimeout);
}
