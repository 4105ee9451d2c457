/** Without a keyboard there is no focus to look after. */
export const moveFocus = (_view: unknown): void => {};
export const isFocusGivenBack = (): boolean => false;
export const hasFocus = (_view: unknown): boolean => false;
export const moveFocusInto = (_view: unknown): void => {};
