import { type ReactNode, useEffect, useRef } from 'react';
import { Text, type TextInput } from 'react-native';
import { interactionScheduler } from '@/ui/kit/interactions';
import type { TextEdit, TextMark } from './types';

/** The text in pieces. Where two marks overlap, the earlier one keeps its characters. */
export function drawMarkedText(text: string, marks: readonly TextMark[]): ReactNode[] {
  const pieces: ReactNode[] = [];
  let cursor = 0;
  for (const { start, end, color, backgroundColor } of marks) {
    if (end <= cursor) continue;
    pieces.push(
      text.slice(cursor, start),
      <Text key={end} testID="highlight" style={{ color, backgroundColor }}>
        {text.slice(Math.max(cursor, start), end)}
      </Text>,
    );
    cursor = end;
  }
  return [...pieces, text.slice(cursor)];
}

/** Where the character stood that Backspace took, if the edit was just that. Keys can't tell: some keyboards report none. */
export function getBackspaceIndex({
  oldText,
  text,
  selection: { start, end },
}: TextEdit): number | undefined {
  const isBackspace =
    start === end && start > 0 && text === oldText.slice(0, start - 1) + oldText.slice(start);
  return isBackspace ? start - 1 : undefined;
}

export function useInputRef(autoFocus = false) {
  const input = useRef<TextInput>(null);
  useEffect(() => {
    if (autoFocus) interactionScheduler.runAfterInteractions(() => input.current?.focus());
  }, [autoFocus]);
  return input;
}
