import type { ReactNode } from 'react';

export interface PanelCorners {
  readonly borderRadius?: number;
  readonly borderTopLeftRadius?: number;
  readonly borderTopRightRadius?: number;
  readonly borderBottomLeftRadius?: number;
  readonly borderBottomRightRadius?: number;
}

/**
 * Otherwise the panel is as large as its content. A "wide" one takes the window's width as far as it reads well, a
 * "full" one its height too, and a "cover" leaves nothing of the window.
 */
export type PanelSize = 'wide' | 'full' | 'cover';

/** What both forms of the popups' modal understand. */
export interface ModalProps {
  readonly onClose?: () => void;
  /** Takes the place of every other answer to a touch on the backdrop. */
  readonly onTouchBackdrop?: () => void;
  readonly closeOnTouchBackdrop?: boolean;
  readonly onRequestClose?: () => void;
  /** Otherwise the content stands at the bottom edge. */
  readonly centerContent?: boolean;
  readonly size?: PanelSize;
  readonly corners?: PanelCorners;
  readonly children?: ReactNode;
}
