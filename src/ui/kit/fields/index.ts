export { saveOnEnter } from './enterKey';
export { KeyboardRaiser } from './KeyboardRaiser';
export { claimKeyboard, KeyboardKeeper } from './keyboardClaim';
export { MarkedTextInput } from './MarkedTextInput';
export { getBackspaceIndex } from './markedText';
export type { TextEdit, TextMark } from './types';
export { ValueBox } from './ValueBox';
