import { memo, type ReactNode, type Ref } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, type View, type ViewStyle } from 'react-native';
import { type Theme, useTheme } from '@/ui/kit/theme';
import { TouchableWrapper, type TouchableWrapperProps } from '@/ui/kit/touchables';

export const ButtonType = { PRIMARY: 'primary', SECONDARY: 'secondary', TERTIARY: 'tertiary' } as const;
export type ButtonType = (typeof ButtonType)[keyof typeof ButtonType];

/** A caller that wants another height has to set all three heights. */
export const SMALL_BUTTON_ROOT_STYLE = {
  height: 48,
  minHeight: 48,
  maxHeight: 48,
  width: 94,
  padding: 0,
} as const satisfies ViewStyle;

export const BIG_BUTTON_ROOT_STYLE = { maxHeight: 32, width: 94, padding: 0 } as const satisfies ViewStyle;

interface ThemedButtonProps extends Omit<TouchableWrapperProps, 'ref'> {
  /** Null looks tertiary. */
  readonly buttonType?: ButtonType | null;
  /** The label: a text, or an icon followed by a text. */
  readonly children?: ReactNode;
  readonly textStyle?: StyleProp<TextStyle>;
  readonly refProp?: Ref<View>;
}

export const ThemedButton = memo(function ThemedButton({
  buttonType = ButtonType.PRIMARY,
  children,
  style,
  textStyle,
  refProp,
  ...others
}: ThemedButtonProps) {
  const theme = useTheme();
  const look = getLook(buttonType, theme);
  return (
    <TouchableWrapper
      role="button"
      {...others}
      {...(look.underlayColor && { underlayColor: look.underlayColor })}
      ref={refProp}
      style={[styles.root, look.frame, style]}
    >
      <Text style={[theme.typography.semiBold12px, { color: look.color }, textStyle]}>{children}</Text>
    </TouchableWrapper>
  );
});

interface Look {
  readonly frame?: StyleProp<ViewStyle>;
  readonly color: string;
  readonly underlayColor?: string;
}

function getLook(buttonType: ButtonType | null, { palette }: Theme): Look {
  switch (buttonType) {
    case ButtonType.PRIMARY: {
      const fill = palette.primaryShade6.main;
      return {
        frame: [styles.bordered, { backgroundColor: fill, borderColor: fill }],
        color: '#fff',
        underlayColor: fill,
      };
    }
    case ButtonType.SECONDARY:
      return {
        frame: [styles.bordered, { borderColor: palette.primaryShade7.main }],
        color: palette.primaryShade3.main,
      };
    default:
      return { color: palette.primaryShade3.main };
  }
}

// In a browser, a shorthand such as `padding` outside a style sheet would beat the caller's `paddingLeft`.
const styles = StyleSheet.create({
  root: { ...SMALL_BUTTON_ROOT_STYLE, alignItems: 'center', justifyContent: 'center' },
  bordered: { borderWidth: 1, borderRadius: 4 },
});
