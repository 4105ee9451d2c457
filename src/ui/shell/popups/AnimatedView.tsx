import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, Easing, Platform, type StyleProp, type ViewProps, type ViewStyle } from 'react-native';
import { useEvent } from '@/ui/kit/useEvent';
import { useReducedMotion } from '@/ui/kit/useReducedMotion';

/** The side that a view slides in from; from the centre it doesn't slide. */
export const Bearing = { Top: 0, Bottom: 1, Left: 2, Right: 3, Center: 4 } as const;
export type Bearing = (typeof Bearing)[keyof typeof Bearing];

interface AnimatedViewProps extends ViewProps {
  readonly visible: boolean;
  /** Otherwise the view first shows as it is, without an animation. */
  readonly shouldEnterWithAnimation?: boolean;
  readonly style?: StyleProp<ViewStyle>;
  /** The size of the view while it can't be seen. */
  readonly fadeOutScale?: number;
  /** Milliseconds. */
  readonly duration?: number;
  readonly entranceBearing?: Bearing;
  readonly leaveBearing?: Bearing;
  /** Not called for an animation that was cut short. */
  readonly animationFinished?: () => void;
  readonly children?: ReactNode;
}

/** Fades its children in and out. Turned round halfway, it goes back from where it is. */
export function AnimatedView({
  visible,
  shouldEnterWithAnimation = false,
  style,
  fadeOutScale = 1.1,
  duration = 200,
  entranceBearing = Bearing.Center,
  leaveBearing = Bearing.Center,
  animationFinished,
  children,
  ...others
}: AnimatedViewProps) {
  const isMotionReduced = useReducedMotion();
  const startsVisible = shouldEnterWithAnimation ? !visible : visible;
  const [progress] = useState(() => new Animated.Value(startsVisible ? 1 : 0));
  /** The end at which the view has come to rest; null on the way. */
  const restsVisible = useRef<boolean | null>(startsVisible);
  const [isShown, setShown] = useState(startsVisible);
  if (visible && !isShown) setShown(true);

  const finish = useEvent(() => {
    restsVisible.current = visible;
    setShown(visible);
    animationFinished?.();
  });
  const start = useEvent(() => {
    const animation = Animated.timing(progress, {
      toValue: visible ? 1 : 0,
      duration: isMotionReduced ? 0 : duration,
      easing: Easing.linear,
      useNativeDriver: Platform.OS !== 'web',
    });
    restsVisible.current = null;
    animation.start(({ finished }) => finished && finish());
    return animation;
  });

  useEffect(() => {
    if (restsVisible.current === visible) return;
    const animation = start();
    return () => animation.stop();
  }, [visible]);

  const bearing = entranceBearing === Bearing.Center && !visible ? leaveBearing : entranceBearing;
  const scale = progress.interpolate({ inputRange: [0, 1], outputRange: [fadeOutScale, 1] });
  return (
    <Animated.View
      {...others}
      pointerEvents={isShown ? 'box-none' : 'none'}
      style={[style, { opacity: progress, transform: [{ scale }, ...getSlide(bearing, progress)] }]}
    >
      {isShown && children}
    </Animated.View>
  );
}

const SLIDE_DISTANCE = 50;

function getSlide(bearing: Bearing, progress: Animated.Value) {
  const slideFrom = (start: number) => progress.interpolate({ inputRange: [0, 1], outputRange: [start, 0] });
  switch (bearing) {
    case Bearing.Top:
      return [{ translateY: slideFrom(-SLIDE_DISTANCE) }];
    case Bearing.Bottom:
      return [{ translateY: slideFrom(SLIDE_DISTANCE) }];
    case Bearing.Left:
      return [{ translateX: slideFrom(-SLIDE_DISTANCE) }];
    case Bearing.Right:
      return [{ translateX: slideFrom(SLIDE_DISTANCE) }];
    case Bearing.Center:
      return [];
  }
}
