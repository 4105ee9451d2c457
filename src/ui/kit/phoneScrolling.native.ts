/**
 * Lets taps reach buttons while the keyboard is up, and lists scroll inside others on Android.
 */
export const phoneScrolling = { keyboardShouldPersistTaps: 'handled', nestedScrollEnabled: true } as const;
