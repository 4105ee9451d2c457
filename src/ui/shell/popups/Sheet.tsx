import type { ComponentType, ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSelector } from 'react-redux';
import { noEntries } from '@/core/getters/field';
import { getPopUpAnchorElId, getPopUpArgs, getPopUpIsOpen } from '@/core/selectors';
import type { PopUpEntry, RootState } from '@/core/store/state';
import type { PopUpKey } from '@/core/vocabulary';
import { PopUpModal } from './PopUpModal';

interface PopUpProps {
  /** While that popup is closed, so is this one. */
  readonly parentPopUp?: PopUpKey;
}

/** For the popups with a fixed anchor id: a task id in their entry doesn't open them. */
export const isAnchored = (state: RootState, key: PopUpKey) => Boolean(getPopUpAnchorElId(state, key));

/** A popup that reads only its open flag while it is closed. Its body is one opening, for one task. */
export function whileOpen(
  key: PopUpKey,
  Body: ComponentType<PopUpEntry>,
  isOpen = getPopUpIsOpen,
): ComponentType<PopUpProps> {
  function Opening() {
    const entry: PopUpEntry = useSelector((state: RootState) => getPopUpArgs(state)[key]) ?? noEntries;
    return <Body key={entry.taskId} {...entry} />;
  }
  return function PopUp({ parentPopUp }) {
    const isShown = useSelector(
      (state: RootState) => isOpen(state, key) && (!parentPopUp || getPopUpIsOpen(state, parentPopUp)),
    );
    return isShown ? <Opening /> : null;
  };
}

interface SheetProps {
  /** What a screen reader calls the popup. */
  readonly label: string;
  readonly onClose: () => void;
  /** As high as the window, for what holds a list. Otherwise as high as its content. */
  readonly isFullHeight?: boolean;
  readonly children: ReactNode;
}

/** An open popup that is as wide as the window. */
export function Sheet({ label, onClose, isFullHeight, children }: SheetProps) {
  const { width, height } = useWindowDimensions();
  return (
    <PopUpModal isOpen aria-label={label} onClose={onClose}>
      <View style={[styles.sheet, { width }, isFullHeight && { height }]}>{children}</View>
    </PopUpModal>
  );
}

const styles = StyleSheet.create({ sheet: { maxWidth: '100%', flexShrink: 1 } });
