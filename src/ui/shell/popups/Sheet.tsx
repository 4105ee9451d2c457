import type { ComponentType, ReactNode } from 'react';
import { useSelector } from 'react-redux';
import { noEntries } from '@/core/getters/field';
import type { PopUpArguments, PopUpEntry, PopUpKey } from '@/core/popups/arguments';
import { getPopUpArgs, getPopUpIsOpen } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { PopUpModal } from './PopUpModal';

interface PopUpProps {
  /** While that popup is closed, so is this one. */
  readonly parentPopUp?: PopUpKey;
}

/** A popup that reads only its open flag while it is closed. Its body is one opening, for one task. */
export function whileOpen<Key extends PopUpKey>(
  key: Key,
  Body: ComponentType<PopUpArguments[Key]>,
): ComponentType<PopUpProps> {
  function Opening() {
    const entry: PopUpEntry = useSelector((state: RootState) => getPopUpArgs(state)[key]) ?? noEntries;
    // The types of what stands there were checked where the popup was opened.
    return <Body key={entry.taskId} {...(entry as PopUpArguments[Key])} />;
  }
  return function PopUp({ parentPopUp }) {
    const isShown = useSelector(
      (state: RootState) =>
        getPopUpIsOpen(state, key) && (!parentPopUp || getPopUpIsOpen(state, parentPopUp)),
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
  /** A sheet of full height leaves something beside it in a wide window only. */
  readonly onTouchBackdrop?: () => void;
  readonly children: ReactNode;
}

/** An open popup that is as wide as a phone's window. */
export function Sheet({ label, isFullHeight, children, ...ways }: SheetProps) {
  return (
    <PopUpModal isOpen aria-label={label} size={isFullHeight ? 'full' : 'wide'} {...ways}>
      {children}
    </PopUpModal>
  );
}
