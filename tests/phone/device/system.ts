/** A question of the phone's own, above the app. */
export interface Dialog {
  readonly text: string;
  /** By the words on the button. */
  readonly answers: ReadonlyMap<string, () => void>;
}

/** What the app has asked of the phone, and what went wrong. */
export const createSystem = () => ({
  errors: [] as string[],
  /** The open ones. */
  dialogs: [] as Dialog[],
  toasts: [] as string[],
  exits: 0,
  isSplashHidden: false,
});

export type System = ReturnType<typeof createSystem>;
