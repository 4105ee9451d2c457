import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { DoubleRightIcon } from '@/ui/kit/icons';
import { IconButton } from './IconButton';

const SCROLL_STEP = 200;

interface ChipRowProps {
  /** What a screen reader calls the button. */
  readonly label?: string;
  /** Red, green and blue of what the row stands on. */
  readonly ground?: string;
  readonly stripWidth?: number;
  readonly children: ReactNode;
}

/** One scrolling line of chips. Its right end fades out under a button that shows more of it. */
export function ChipRow({
  label = 'More settings',
  ground = '255, 255, 255',
  stripWidth = 56,
  children,
}: ChipRowProps) {
  const row = useRef<ScrollView>(null);
  const offset = useRef(0);
  return (
    <View>
      <ScrollView
        ref={row}
        horizontal
        keyboardShouldPersistTaps="always"
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.x;
        }}
        contentContainerStyle={[styles.chips, { paddingRight: stripWidth }]}
      >
        {children}
      </ScrollView>
      <LinearGradient
        colors={[`rgba(${ground}, 0)`, `rgb(${ground})`]}
        locations={[0, 0.45]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 0 }}
        style={[styles.strip, { width: stripWidth }]}
      >
        <IconButton
          label={label}
          icon={<DoubleRightIcon />}
          width={26}
          height={26}
          hitSlopValue={4}
          onPress={() => row.current?.scrollTo({ x: offset.current + SCROLL_STEP, animated: true })}
        />
      </LinearGradient>
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { alignItems: 'center', paddingLeft: 16 },
  strip: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    paddingRight: 8,
    alignItems: 'flex-end',
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
});
