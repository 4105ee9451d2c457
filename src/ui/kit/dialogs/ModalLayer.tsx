import { type ReactNode, useContext, useEffect, useState } from 'react';
import { Animated, Modal, Platform, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useBackButton } from '@/ui/kit/backButton';
import { useTheme } from '@/ui/kit/theme';
import { isMeant, usePopUpChange } from '@/ui/kit/touchables/doublePresses';

/** How much of the window's height a dialog takes at most. */
export const LARGEST_SHARE = 0.9;

interface ModalLayerProps {
  /** What a screen reader calls the dialog. */
  readonly label: string;
  readonly placement?: 'center' | 'bottom';
  readonly onBackButton: () => void;
  readonly onTouchBackdrop?: () => void;
  readonly children: ReactNode;
}

/**
 * A dialog over everything else, open for as long as it is mounted. In the browser the focus goes into
 * it, can't leave it, and returns to where it was.
 */
export function ModalLayer({
  label,
  placement = 'center',
  onBackButton,
  onTouchBackdrop,
  children,
}: ModalLayerProps) {
  const { palette } = useTheme();
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const opacity = useFadeIn();
  usePopUpChange();

  // On phones the modal takes the back button before any other listener, and asks to be closed.
  useBackButton(() => {
    onBackButton();
    return true;
  });

  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onBackButton}
      aria-label={label}
    >
      <Animated.View style={[styles.layer, placement === 'bottom' && styles.atBottom, { opacity }]}>
        <View
          style={[StyleSheet.absoluteFill, styles.backdrop]}
          onStartShouldSetResponder={() => true}
          onResponderRelease={(event) => isMeant(event) && onTouchBackdrop?.()}
        />
        {/* Takes the focus first, so that no button is pressed by a key that was meant for the screen below. */}
        <View
          tabIndex={-1}
          accessibilityViewIsModal
          style={[
            styles.panel,
            { backgroundColor: palette.appLayerBackground2.main },
            placement === 'bottom' ? [styles.sheet, { paddingBottom: bottomInset }] : styles.box,
          ]}
        >
          {children}
        </View>
      </Animated.View>
    </Modal>
  );
}

function useFadeIn(): Animated.Value {
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(opacity, { toValue: 1, duration: 150, useNativeDriver: Platform.OS !== 'web' }).start();
  }, [opacity]);
  return opacity;
}

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  atBottom: { justifyContent: 'flex-end' },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  panel: {
    maxHeight: `${100 * LARGEST_SHARE}%`,
    boxShadow: '0 8px 24px rgba(0, 0, 0, 0.25)',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  box: { width: 312, maxWidth: '90%', borderRadius: 8 },
  sheet: { width: '100%', maxWidth: 480, borderTopLeftRadius: 12, borderTopRightRadius: 12 },
});
