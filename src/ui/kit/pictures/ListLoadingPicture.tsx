import { useEffect, useState } from 'react';
import { Animated, Easing, Platform } from 'react-native';
import { Path, Svg } from 'react-native-svg';
import { AppColors } from '@/core/colors';
import { dialHours } from './logoShapes';

/** The hours of the logo going round once a second. */
export function ListLoadingPicture() {
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const turning = Animated.loop(
      Animated.timing(turn, {
        toValue: 1,
        duration: 1000,
        easing: Easing.linear,
        // Browsers have no native driver and say so each time they are asked for one.
        useNativeDriver: Platform.OS !== 'web',
      }),
    );
    turning.start();
    return () => turning.stop();
  }, [turn]);

  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return (
    <Animated.View style={{ width: 50, height: 50, transform: [{ rotate }] }}>
      <Svg width={50} height={50} viewBox="0 0 100 100">
        {dialHours.map((hour) => (
          <Path key={hour} d={hour} fill={AppColors.logoColor} />
        ))}
      </Svg>
    </Animated.View>
  );
}
