/** Only a new window of Android's needs help. */
export const raiseKeyboard = (): (() => void) => () => {};
