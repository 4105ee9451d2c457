import { memo } from 'react';
import { Platform } from 'react-native';
import type { PanelCorners } from './modalProps';
import { OverlayModal } from './OverlayModal';
import { PlatformModal, type PlatformModalProps } from './PlatformModal';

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
  ...others
}: PopUpModalProps) {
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
      <OverlayModal {...others} isOpen={isOpen} shouldAvoidKeyboard={shouldAvoidKeyboard} corners={corners} />
    );
  }
  // Mounted on opening, because browsers stack modals in the order in which they were added to the page.
  return isOpen ? <PlatformModal {...others} corners={corners} /> : null;
});
