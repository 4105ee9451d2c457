import { useEffect, useRef } from 'react';
import { StyleSheet, Text, TextInput, type TextStyle, View } from 'react-native';
import { useLatest } from '@/ui/kit/useLatest';
import { drawMarkedText, useInputRef } from './markedText';
import type { MarkedTextInputProps, TextSelection } from './types';

const doNothing = () => {};

/**
 * A field that grows with its text and shows parts of it in colour. The return key ends the editing.
 * A text area has one colour, so it lies unseen over a copy of its text, which also gives it its height.
 */
export function MarkedTextInput({
  value,
  marks,
  onEdit,
  autoFocus,
  label,
  style,
  ...others
}: MarkedTextInputProps) {
  const input = useInputRef(autoFocus);
  const selection = useRef<TextSelection>({ start: 0, end: 0 });
  const latest = useLatest({ value, marks, onEdit });

  useEffect(() => {
    const area = getTextArea(input.current);
    if (!area) return;
    const remember = (event: InputEvent) => {
      // For the moment of the change, the browser selects the word that is being composed.
      const { selectionStart, selectionEnd: end } = area;
      const start = event.isComposing ? end : selectionStart;
      selection.current = { start, end };
      const { value, marks, onEdit } = latest.current;
      const isInMark = start === end && marks.some((mark) => mark.start < end && end <= mark.end);
      if (event.inputType !== 'deleteContentBackward' || !event.cancelable || !isInMark) return;
      // The owner may refuse to lose the character, and a text that is written back can't be undone by Ctrl+Z.
      event.preventDefault();
      onEdit({ oldText: value, text: value.slice(0, end - 1) + value.slice(end), selection: { start, end } });
    };
    area.addEventListener('beforeinput', remember);
    return () => area.removeEventListener('beforeinput', remember);
  }, [input, latest]);

  function handleChange(text: string) {
    const { start, end } = selection.current;
    onEdit({ oldText: value, text, selection: { start, end } });
    // React writes a refused edit's old text back when this event ends, and that moves the cursor to the end.
    queueMicrotask(() => {
      const area = getTextArea(input.current);
      if (area?.value === value) area.setSelectionRange(start, end);
    });
  }

  const hasMarks = marks.length > 0;
  const caret = { caretColor: StyleSheet.flatten(style)?.color } as TextStyle;
  return (
    <View>
      <Text aria-hidden selectable={false} style={[style, !hasMarks && styles.unseen]}>
        {drawMarkedText(value, marks)}
        {/* Gives an empty last line its height. */}
        {'\u200b'}
      </Text>
      <TextInput
        {...others}
        ref={input}
        aria-label={label}
        value={value}
        multiline
        blurOnSubmit
        onSubmitEditing={doNothing}
        enterKeyHint="done"
        onChangeText={handleChange}
        style={[style, styles.area, caret, hasMarks && styles.unseen]}
      />
    </View>
  );
}

const getTextArea = (input: unknown) => (input instanceof HTMLTextAreaElement ? input : null);

const styles = StyleSheet.create({
  area: {
    position: 'absolute',
    inset: 0,
    overflow: 'hidden',
  },
  unseen: { color: 'transparent' },
});
