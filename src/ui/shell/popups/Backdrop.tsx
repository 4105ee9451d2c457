import { StyleSheet, View } from 'react-native';
import { isMeant } from '@/ui/kit/touchables/doublePresses';

interface BackdropProps {
  readonly opacity: number;
  readonly onTouch?: () => void;
}

/** Dims the screen behind a popup, and keeps touches from it. */
export function Backdrop({ opacity, onTouch }: BackdropProps) {
  return (
    <View
      testID="backdrop"
      style={[StyleSheet.absoluteFill, { backgroundColor: '#000', opacity }]}
      onStartShouldSetResponder={() => true}
      onResponderRelease={(event) => isMeant(event) && onTouch?.()}
    />
  );
}
