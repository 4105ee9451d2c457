export type PhonePlatform = 'android' | 'ios';

export const size = { width: 392, height: 872 } as const;
/** What the system's bars cover. */
export const insets = { top: 24, right: 0, bottom: 24, left: 0 } as const;
