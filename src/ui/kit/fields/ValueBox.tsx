import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';

interface ValueBoxProps {
  readonly text?: string;
  readonly isInput?: boolean;
  /** What a screen reader calls the input. */
  readonly label?: string;
  readonly placeholder?: string;
  readonly onChangeText?: (text: string) => void;
  readonly isInValid?: boolean;
  readonly useRedBackground?: boolean;
  readonly hasBackground?: boolean;
  readonly isDim?: boolean;
  readonly width?: number;
  readonly height?: number;
  readonly marginBottom?: number;
}

/** A small bordered box with one centred line, to read or to type in. */
export function ValueBox({
  text = '',
  isInput = false,
  label,
  placeholder,
  onChangeText,
  isInValid = false,
  useRedBackground = false,
  hasBackground = false,
  isDim = false,
  width = 124,
  height = 34,
  marginBottom = 0,
}: ValueBoxProps) {
  const { palette, typography } = useTheme();
  const textStyle = [typography.normal14px, styles.text, { color: palette.neutralShare1.main }];
  const borderColor = (isInValid ? palette.supportRed : palette.neutralShare7).main;
  return (
    <View
      style={[
        styles.box,
        { width, height, marginBottom, borderColor },
        hasBackground && { backgroundColor: palette.neutralShare10.main },
        useRedBackground && { backgroundColor: palette.supportRedLight.main },
        isDim && styles.dim,
      ]}
    >
      {isInput ? (
        <TextInput
          aria-label={label}
          aria-invalid={isInValid}
          placeholder={placeholder}
          placeholderTextColor={palette.neutralShare5.main}
          value={text}
          onChangeText={onChangeText}
          style={[textStyle, styles.input]}
        />
      ) : (
        <Text numberOfLines={1} style={textStyle}>
          {text}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderWidth: 1, borderRadius: 4, justifyContent: 'center' },
  text: { textAlign: 'center' },
  input: { flex: 1, padding: 0 },
  dim: { opacity: 0.5 },
});
