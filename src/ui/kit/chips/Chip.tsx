import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { asGroup } from '@/ui/kit/asGroup';
import { Box } from '@/ui/kit/box/Box';
import { useTheme } from '@/ui/kit/theme';
import { MAX_ROW_FONT_SCALE } from '@/ui/kit/theme/fontScale';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { getAddEditTaskChipStyle } from './styles';

interface ChipProps {
  readonly text: string;
  /** What the chip sets. Only screen readers say it, where the text alone tells a value: "Med". */
  readonly setting?: string;
  /** A short text before the label. */
  readonly prefix?: string;
  readonly leftIcon?: ReactNode;
  readonly rightIcon?: ReactNode;
  /** Pins the right icon to the right edge. */
  readonly floatRightIcon?: boolean;
  readonly isFullWidth?: boolean;
  readonly isDim?: boolean;
  readonly isHidden?: boolean;
  /** Neither a press nor a long press does anything. */
  readonly disableOnPress?: boolean;
  readonly onPress?: () => void;
  readonly onLongPress?: () => void;
  /** The underlined label of list rows, without a frame. Presses on it belong to the row. */
  readonly useListStyle?: boolean;
  /** Replaces the frame whole. */
  readonly containerStyle?: StyleProp<ViewStyle>;
  readonly textStyle?: StyleProp<TextStyle>;
  readonly leftIconStyle?: StyleProp<ViewStyle>;
  readonly rightIconStyle?: StyleProp<ViewStyle>;
  readonly prefixStyle?: StyleProp<TextStyle>;
}

const doNothing = () => {};

const listLabel = {
  flexDirection: 'row',
  alignItems: 'center',
  minHeight: 19,
  marginRight: 21,
  marginBottom: 8,
} as const;
const dimListLabel = { ...listLabel, opacity: 0.5 };
const listIcon = { marginRight: 4 };

export const Chip = memo(function Chip({
  text,
  setting,
  prefix,
  leftIcon,
  rightIcon,
  floatRightIcon = false,
  isFullWidth = false,
  isDim = false,
  isHidden = false,
  disableOnPress = false,
  onPress = doNothing,
  onLongPress,
  useListStyle = false,
  containerStyle,
  textStyle,
  leftIconStyle,
  rightIconStyle,
  prefixStyle,
}: ChipProps) {
  const theme = useTheme();
  const { palette, typography } = theme;
  if (isHidden) return null;

  if (useListStyle) {
    return (
      <Box style={isDim ? dimListLabel : listLabel}>
        {leftIcon && <Box style={listIcon}>{leftIcon}</Box>}
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
          style={[typography.normal14px, styles.listText, { color: palette.neutralShare4.main }]}
        >
          {text}
        </Text>
      </Box>
    );
  }

  const frame = containerStyle ?? [getAddEditTaskChipStyle(theme), styles.borderedFrame];
  const labelStyle = textStyle ?? [typography.normal13px, { color: palette.neutralShare1.main }];

  const content = (
    <View style={[styles.content, (isFullWidth || floatRightIcon) && styles.fullWidth, isDim && styles.dim]}>
      {leftIcon && <View style={leftIconStyle ?? styles.leftIcon}>{leftIcon}</View>}
      {prefix ? (
        <Text
          style={prefixStyle ?? [typography.normal12px, { color: palette.neutralShare5.main }, styles.prefix]}
        >
          {prefix}
        </Text>
      ) : null}
      <Text style={[labelStyle, styles.label]}>{text}</Text>
      {rightIcon && (
        <View style={[rightIconStyle ?? styles.rightIcon, floatRightIcon && styles.floating]}>
          {rightIcon}
        </View>
      )}
    </View>
  );
  return (
    <View {...asGroup(setting)} style={styles.row}>
      {/* A disabled touch area would take the focus, and so a long press, from what the chip stands in. */}
      {disableOnPress ? (
        <View style={[styles.touchArea, frame]}>{content}</View>
      ) : (
        <TouchableWrapper
          role="button"
          accessibilityHint={setting}
          onPress={onPress}
          onLongPress={onLongPress}
          style={[styles.touchArea, frame]}
        >
          {content}
        </TouchableWrapper>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', maxWidth: '100%' },
  touchArea: { flexDirection: 'row', alignItems: 'center' },
  borderedFrame: { marginBottom: 8, flexShrink: 1 },
  content: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
  fullWidth: { flexGrow: 1 },
  dim: { opacity: 0.5 },
  leftIcon: { marginRight: 8 },
  rightIcon: { marginLeft: 8 },
  floating: { position: 'absolute', right: 0 },
  prefix: { flexShrink: 0, marginRight: 4 },
  label: { flexShrink: 1 },
  listText: { flexShrink: 1, textDecorationLine: 'underline' },
});
