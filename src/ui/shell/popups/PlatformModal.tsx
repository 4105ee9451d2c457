import { Fragment, useDeferredValue, useEffect, useState } from 'react';
import {
  KeyboardAvoidingView,
  Modal,
  type ModalProps as NativeProps,
  Platform,
  StyleSheet,
  View,
} from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { useBackButton } from '@/ui/kit/backButton';
import { KeyboardKeeper } from '@/ui/kit/fields';
import { raiseKeyboard } from '@/ui/kit/raiseKeyboard';
import { useTheme } from '@/ui/kit/theme';
import { usePopUpChange } from '@/ui/kit/touchables/doublePresses';
import { getFrameColor } from '@/ui/shell/frame/frameColors';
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
  size,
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
  usePopUpChange();
  const [isActive, setActive] = useState(false);
  // A field that wants the focus at once gets it only after the modal below has let go of it.
  const hasContent = useDeferredValue(isActive);
  useEffect(() => (hasContent ? raiseKeyboard() : undefined), [hasContent]);

  // Where the panel reaches the screen's edges, only its content keeps clear of them. The status bar's texts were
  // chosen to be read on the frame's colour.
  const top = { backgroundColor: useSelector(getFrameColor) };
  const inside = { backgroundColor: useTheme().palette.appLayerBackground2.main };

  const content = (
    <View style={[styles.content, !centerContent && styles.atBottom]}>
      <Panel size={size} corners={corners}>
        <SafeAreaView edges={['top']} style={[styles.inside, top]}>
          <SafeAreaView edges={['right', 'bottom', 'left']} style={[styles.inside, inside]}>
            {hasContent && children}
          </SafeAreaView>
        </SafeAreaView>
      </Panel>
    </View>
  );
  const Root = hasGestureHandler ? GestureRoot : Fragment;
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
      <Root>
        <KeyboardKeeper />
        <AnimatedView visible shouldEnterWithAnimation style={StyleSheet.absoluteFill}>
          <Backdrop opacity={0.6} onTouch={onTouchBackdrop ?? (closeOnTouchBackdrop ? onClose : undefined)} />
        </AnimatedView>
        <KeyboardAvoidingView behavior="padding" style={styles.layer}>
          {content}
        </KeyboardAvoidingView>
      </Root>
    </Modal>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, pointerEvents: 'box-none' },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-none' },
  inside: { flexGrow: 1, flexShrink: 1 },
  atBottom: { justifyContent: 'flex-end' },
});
