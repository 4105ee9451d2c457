/** A phone ends an app without asking anybody. */
export const guardPage =
  (_wouldLose: () => boolean): (() => void) =>
  () => {};
