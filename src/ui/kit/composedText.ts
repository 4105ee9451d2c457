/**
 * Whether a key goes into the input of composed characters, as those of Japanese, Chinese and Korean are. Enter and
 * Escape then only end a word. Safari has ended it by the time that it tells of the key, and says so by the old code.
 */
export const isForComposedText = ({
  isComposing,
  keyCode,
}: Pick<KeyboardEvent, 'isComposing' | 'keyCode'>): boolean => isComposing || keyCode === 229;
