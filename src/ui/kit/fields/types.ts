import type { StyleProp, TextInputProps, TextStyle } from 'react-native';

/** In UTF-16 code units. A cursor has both ends in one place. */
export interface TextSelection {
  readonly start: number;
  readonly end: number;
}

export interface TextMark extends TextSelection {
  readonly color: string;
  readonly backgroundColor: string;
}

/** One change of the text, whether by a key, a paste, a correction or a keyboard that composes words. */
export interface TextEdit {
  readonly oldText: string;
  readonly text: string;
  /** As it was before the change. */
  readonly selection: TextSelection;
}

export type EnterProps = Pick<TextInputProps, 'onKeyPress'>;

export interface MarkedTextInputProps extends EnterProps {
  /** An owner who answers an edit with the old text refuses it; the cursor then goes back as well. */
  readonly value: string;
  /** From left to right. */
  readonly marks: readonly TextMark[];
  readonly onEdit: (edit: TextEdit) => void;
  readonly onBlur?: () => void;
  /** Takes the focus once the running animations are over. */
  readonly autoFocus?: boolean;
  /** What a screen reader calls the field. */
  readonly label: string;
  readonly placeholder?: string;
  readonly placeholderTextColor?: string;
  readonly style?: StyleProp<TextStyle>;
}
