/*
 * Draws a search field with an icon, whose text is held by the owner: value comes in and
 * onChangeText reports each edit. It takes the focus by itself only when isAtDesk says so.
 */
import { StyleSheet, TextInput, View } from 'react-native';
import { saveOnEnter } from '@/ui/kit/fields';
import { KeyboardIcon } from '@/ui/kit/icons';
import { isAtDesk } from '@/ui/kit/mouse';
import { useTheme } from '@/ui/kit/theme';

interface SearchTermInputProps {
  readonly value?: string;
  /**
   * Serves as the accessible name too, since the row has no visible label.
   */
  readonly placeholder?: string;
  readonly isInValid?: boolean;
  readonly onChangeText: (text: string) => void;
  /** At a desk, Enter saves. */
  readonly onEnter?: () => void;
}

/** The row in which a picker is searched. */
export function SearchTermInput({ isInValid = false, onEnter, ...input }: SearchTermInputProps) {
  const { palette, typography } = useTheme();
  // The border is present in both cases and only changes its colour, so marking the term invalid
  // does not move the layout. Props written after the two spreads win over anything passed in.
  return (
    <View style={[styles.row, { borderColor: isInValid ? palette.supportRed.main : 'transparent' }]}>
      <KeyboardIcon />
      <TextInput
        {...input}
        {...saveOnEnter(onEnter)}
        selectTextOnFocus
        aria-label={input.placeholder}
        aria-invalid={isInValid}
        autoFocus={isAtDesk()}
        placeholderTextColor={palette.neutralShare5.main}
        style={[typography.normal16px, styles.input, { color: palette.neutralShare1.main }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingLeft: 8,
    borderWidth: 1,
    borderRadius: 5,
  },
  input: { flex: 1, minWidth: 0, height: 44, paddingHorizontal: 4 },
});
