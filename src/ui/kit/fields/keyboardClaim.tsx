/** Phones raise the keyboard for whatever field takes the focus. */
export const claimKeyboard = (): void => {};
export const KeyboardKeeper = () => null;
