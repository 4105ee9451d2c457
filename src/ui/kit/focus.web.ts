import { UIManager } from 'react-native';

let isGivenBack = false;

/** Gives a view the focus, and leaves its list where it is. */
export function moveFocus(view: unknown): void {
  // The page itself has it while nothing has. Once it can take it, each press beside a control would move it.
  if (!(view instanceof HTMLElement) || view === document.body) return;
  // Only with an index of its own does every element take the focus.
  if (view.tabIndex < 0) view.tabIndex = -1;
  view.focus({ preventScroll: true });
}

export const hasFocus = (view: unknown): boolean =>
  view instanceof HTMLElement && view.contains(document.activeElement);

/** Gives the focus to a view's first control, unless one of them has it. */
export function moveFocusInto(view: unknown): void {
  if (view instanceof HTMLElement && !hasFocus(view)) moveFocus(view.querySelector('[tabindex="0"]'));
}

/** Whether a closing popup is just giving the focus back. */
export const isFocusGivenBack = (): boolean => isGivenBack;

// What had it before the popup may have moved on in its list.
Object.assign(UIManager, {
  focus(element: HTMLElement) {
    isGivenBack = true;
    moveFocus(element);
    isGivenBack = false;
  },
});
