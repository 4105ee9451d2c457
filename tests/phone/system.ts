/** What Android holds for the app, and what the app has asked of it. */
export const system = {
  /** Texts that other apps have shared, until the app takes them. */
  shared: [] as string[],
  shortcuts: [] as readonly { readonly title: string }[],
  alerts: [] as string[],
  toasts: [] as string[],
  /** The open date and time dialogs, each as the function that answers for it. */
  pickers: [] as ((answer: object) => void)[],
  exits: 0,
};
