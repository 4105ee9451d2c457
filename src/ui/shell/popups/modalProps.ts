import type { ReactNode } from 'react';

export interface PanelCorners {
  readonly borderRadius?: number;
  readonly borderTopLeftRadius?: number;
  readonly borderTopRightRadius?: number;
  readonly borderBottomLeftRadius?: number;
  readonly borderBottomRightRadius?: number;
}

/** What both forms of the popups' modal understand. */
export interface ModalProps {
  readonly onClose?: () => void;
  /** Takes the place of every other answer to a touch on the backdrop. */
  readonly onTouchBackdrop?: () => void;
  readonly closeOnTouchBackdrop?: boolean;
  readonly onRequestClose?: () => void;
  /** Otherwise the content stands at the bottom edge. */
  readonly centerContent?: boolean;
  readonly corners?: PanelCorners;
  readonly children?: ReactNode;
}
