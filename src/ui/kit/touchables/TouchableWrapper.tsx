import { memo, type ReactNode, type Ref } from 'react';
import {
  type ColorValue,
  type Insets,
  Pressable,
  type PressableProps,
  type StyleProp,
  type View,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { type KeyProps, withBrowserProps } from './browserProps';
import { isMeant } from './doublePresses';
import { HitSlop } from './HitSlop';

const LONG_PRESS_DELAY = 500;

export interface TouchableWrapperProps extends Omit<PressableProps, 'children' | 'style'>, KeyProps {
  readonly children?: ReactNode;
  readonly isHidden?: boolean;
  /** Nothing changes on screen while pressed. */
  readonly isTouchableWithoutFeedback?: boolean;
  /** The platform's own ripple. */
  readonly isTouchableNativeFeedback?: boolean;
  /** The content fades while pressed. */
  readonly isTouchableOpacity?: boolean;
  /** Extends the touch area beyond the visible bounds. */
  readonly hasHitSlop?: boolean;
  readonly hitSlopValue?: number | Insets;
  /** Shown behind the content while pressed. */
  readonly underlayColor?: ColorValue;
  readonly style?: StyleProp<ViewStyle>;
  readonly ref?: Ref<View>;
}

/** The app's touch area. Without a flag for another kind it shows a highlight behind its content. */
export const TouchableWrapper = memo(function TouchableWrapper({
  children,
  isHidden = false,
  isTouchableWithoutFeedback = false,
  isTouchableNativeFeedback = false,
  isTouchableOpacity = false,
  hasHitSlop = false,
  hitSlopValue = 10,
  underlayColor,
  style,
  onPress,
  ...props
}: TouchableWrapperProps) {
  const { palette } = useTheme();
  if (isHidden) return null;
  const others = withBrowserProps({
    ...props,
    onPress: onPress && ((event) => isMeant(event) && onPress(event)),
  });

  if (!isTouchableWithoutFeedback && isTouchableNativeFeedback) {
    return (
      <Pressable android_ripple={{}} {...others} style={style}>
        {children}
      </Pressable>
    );
  }
  if (!isTouchableWithoutFeedback && isTouchableOpacity) {
    return (
      <Pressable {...others} style={({ pressed }) => [style, pressed && { opacity: 0.2 }]}>
        {children}
      </Pressable>
    );
  }

  const hasHighlight = !isTouchableWithoutFeedback && Boolean(others.onPress || others.onLongPress);
  const highlight = { backgroundColor: underlayColor ?? palette.neutralShare10.main };
  const hitSlop = others.hitSlop ?? (hasHitSlop ? hitSlopValue : null);
  return (
    <Pressable
      delayLongPress={LONG_PRESS_DELAY}
      {...others}
      hitSlop={hitSlop}
      style={({ pressed }) => [style, hasHighlight && pressed && highlight]}
    >
      {hitSlop !== null && <HitSlop value={hitSlop} />}
      {children}
    </Pressable>
  );
});
