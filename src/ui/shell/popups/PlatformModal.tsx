import { useDeferredValue, useState } from 'react';
import {
  KeyboardAvoidingView,
  Modal,
  type ModalProps as NativeProps,
  Platform,
  StyleSheet,
} from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useBackButton } from '@/ui/kit/backButton';
import { AnimatedView } from './AnimatedView';
import { Backdrop } from './Backdrop';
import { GestureRoot } from './GestureRoot';
import type { ModalProps } from './modalProps';
import { Panel } from './Panel';

export interface PlatformModalProps extends ModalProps, Omit<NativeProps, keyof ModalProps | 'visible'> {
  readonly hasGestureHandler?: boolean;
}

const doNothing = () => {};

/**
 * A popup in the platform's modal, open for as long as it is mounted. In the browser the focus goes into it,
 * can't leave it, and returns to where it was.
 */
export function PlatformModal({
  onClose = doNothing,
  onTouchBackdrop,
  closeOnTouchBackdrop = false,
  onRequestClose = onClose,
  centerContent = true,
  hasGestureHandler = true,
  corners,
  onShow,
  children,
  ...others
}: PlatformModalProps) {
  // Without this, Escape would go to the screen below. A phone's modal takes the back button by itself.
  useBackButton(() => {
    onRequestClose();
    return true;
  });
  const [isActive, setActive] = useState(false);
  // A field that wants the focus at once gets it only after the modal below has let go of it.
  const hasContent = useDeferredValue(isActive);

  const content = (
    <SafeAreaView style={[styles.content, !centerContent && styles.atBottom]}>
      <Panel corners={corners}>{hasContent && children}</Panel>
    </SafeAreaView>
  );
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      // The browser's modal takes the focus only when its own animation is over.
      animationType={Platform.OS === 'web' ? 'none' : 'fade'}
      onRequestClose={onRequestClose}
      {...others}
      onShow={(event) => {
        setActive(true);
        onShow?.(event);
      }}
    >
      <AnimatedView visible shouldEnterWithAnimation style={StyleSheet.absoluteFill}>
        <Backdrop opacity={0.6} onTouch={onTouchBackdrop ?? (closeOnTouchBackdrop ? onClose : undefined)} />
      </AnimatedView>
      <KeyboardAvoidingView behavior="padding" style={styles.layer}>
        {hasGestureHandler ? <GestureRoot>{content}</GestureRoot> : content}
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, pointerEvents: 'box-none' },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-none' },
  atBottom: { justifyContent: 'flex-end' },
});
