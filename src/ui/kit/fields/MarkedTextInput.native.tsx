import { useEffect, useRef } from 'react';
import { Platform, StyleSheet, Text, TextInput } from 'react-native';
import { drawMarkedText, useInputRef } from './markedText';
import type { MarkedTextInputProps, TextEdit, TextSelection } from './types';

/** By then the keyboard has reported where it left the cursor. */
const CURSOR_DELAY = 500;

/** A field that grows with its text and shows parts of it in colour. The return key ends the editing. */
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
  const selection = useRef<TextSelection>(null);
  const selectionAtKey = useRef<TextSelection>(null);
  const cursorTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const shown = useRef(value);
  useEffect(() => {
    shown.current = value;
  });
  useEffect(() => () => clearTimeout(cursorTimer.current), []);

  function handleChange(text: string) {
    const atEnd = { start: value.length, end: value.length };
    const edit = { oldText: value, text, selection: selectionAtKey.current ?? selection.current ?? atEnd };
    selectionAtKey.current = null;
    onEdit(edit);
    clearTimeout(cursorTimer.current);
    cursorTimer.current = setTimeout(() => restoreCursor(edit), CURSOR_DELAY);
  }

  function restoreCursor({ oldText, text, selection: { start, end } }: TextEdit) {
    const isLeftBehind = selection.current?.start === end + text.length - oldText.length;
    if (shown.current === oldText && isLeftBehind) input.current?.setSelection(start, end);
  }

  return (
    <TextInput
      {...others}
      ref={input}
      aria-label={label}
      multiline
      scrollEnabled={false}
      submitBehavior="blurAndSubmit"
      returnKeyType="done"
      underlineColorAndroid="transparent"
      onChangeText={handleChange}
      onSelectionChange={({ nativeEvent }) => {
        selection.current = nativeEvent.selection;
      }}
      // iOS tells of the key, then of the new cursor, then of the text. Android tells of the text first.
      onKeyPress={() => {
        if (Platform.OS === 'ios') selectionAtKey.current = selection.current;
      }}
      style={[styles.input, style]}
    >
      <Text>{drawMarkedText(value, marks)}</Text>
    </TextInput>
  );
}

const styles = StyleSheet.create({ input: { padding: 0, textAlignVertical: 'top' } });
