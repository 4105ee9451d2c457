import { memo, useState } from 'react';
import { Platform } from 'react-native';
import type { PanelCorners } from './modalProps';
import { OverlayModal } from './OverlayModal';
import { PlatformModal, type PlatformModalProps } from './PlatformModal';
import { type TypedTexts, TypedTextsOfPopUp, useWayOut } from './typedText';

interface PopUpModalProps extends PanelCorners, Omit<PlatformModalProps, 'corners'> {
  readonly isOpen?: boolean;
  /** On iOS too, where popups are otherwise drawn over the screen. */
  readonly useNative?: boolean;
  /** The platform's modal always does. */
  readonly shouldAvoidKeyboard?: boolean;
}

/** The frame of every popup: a panel over the dimmed screen, whose content exists only while it is open. */
export const PopUpModal = memo(function PopUpModal({
  isOpen = false,
  useNative = false,
  shouldAvoidKeyboard,
  borderRadius,
  borderTopLeftRadius,
  borderTopRightRadius,
  borderBottomLeftRadius,
  borderBottomRightRadius,
  onClose,
  onTouchBackdrop,
  children,
  ...others
}: PopUpModalProps) {
  const [typedTexts] = useState<TypedTexts>(() => new Set());
  const leave = useWayOut(typedTexts);
  const content = <TypedTextsOfPopUp value={typedTexts}>{children}</TypedTextsOfPopUp>;
  const frame = { ...others, onTouchBackdrop: onTouchBackdrop && (() => leave(onTouchBackdrop)) };
  const corners = {
    borderRadius,
    borderTopLeftRadius,
    borderTopRightRadius,
    borderBottomLeftRadius,
    borderBottomRightRadius,
  };
  // iOS shows no second modal beside an open one, and one popup often opens another.
  if (Platform.OS === 'ios' && !useNative) {
    return (
      <OverlayModal
        {...frame}
        onClose={onClose}
        isOpen={isOpen}
        shouldAvoidKeyboard={shouldAvoidKeyboard}
        corners={corners}
      >
        {content}
      </OverlayModal>
    );
  }
  // Mounted on opening, because browsers stack modals in the order in which they were added to the page.
  return isOpen ? (
    <PlatformModal {...frame} onClose={onClose && (() => leave(onClose))} corners={corners}>
      {content}
    </PlatformModal>
  ) : null;
});
