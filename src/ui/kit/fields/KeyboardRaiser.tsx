/** Where the focus alone raises the keyboard, nothing is drawn. */
export const KeyboardRaiser = () => null;
