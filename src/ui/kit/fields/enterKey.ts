import type { EnterProps } from './types';

/** On a phone the return key ends the editing. */
export const saveOnEnter = (_save: (() => void) | undefined): EnterProps => ({});
