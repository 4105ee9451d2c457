import { useLayoutEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getPopUpFilterId, getPopUpIsOpen } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { clearAdvancedFiltered } from '@/operations/filters';
import { AdvancedFilterPopUpContent } from './AdvancedFilterPopUpContent';
import { clearPickerSelections } from './state/operations';

const CLEAR_DELAY = 200;

/** The editor of a new or a saved filter, with a preview of its rows. */
export function AdvancedFilterPopUp() {
  const isOpen = useSelector((state: RootState) => getPopUpIsOpen(state, 'ADVANCE_FILTER'));
  useAdvancedFilterPopUpLifecycle(isOpen);
  return isOpen ? <Editor /> : null;
}

function Editor() {
  const filterId = useSelector((state: RootState) => getPopUpFilterId(state, 'ADVANCE_FILTER'));
  return <AdvancedFilterPopUpContent key={filterId} filterId={filterId} />;
}

function useAdvancedFilterPopUpLifecycle(isOpen: boolean): void {
  const dispatch = useDispatch<AppDispatch>();
  // A layout effect, so that a clearing still pending is over before a new opening fills the pickers.
  useLayoutEffect(() => {
    dispatch(clearAdvancedFiltered(true));
    if (isOpen) return;
    let isPending = true;
    const clear = () => {
      if (isPending) dispatch(clearPickerSelections());
      isPending = false;
    };
    setTimeout(clear, CLEAR_DELAY);
    return clear;
  }, [isOpen, dispatch]);
}
