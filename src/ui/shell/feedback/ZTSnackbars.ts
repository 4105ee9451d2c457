import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { isPopupAlreadyOpen } from '@/core/popups/operations';
import { getSnackbarArgs } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { toggleSnackbar } from '@/core/uiState/actions';
import { showToast } from '@/ui/kit/dialogs';

/** Shows the store's short messages, each once. */
export function ZTSnackbars() {
  const dispatch = useDispatch<AppDispatch>();
  const args = useSelector(getSnackbarArgs);

  useEffect(() => {
    if (!args.message) return;
    // Quick add lies at the bottom of the screen.
    const isBottomCovered = dispatch(isPopupAlreadyOpen('QUICK_ADD_TASK'));
    showToast(args.message, isBottomCovered ? 'top' : 'bottom');
    dispatch(toggleSnackbar({}));
  }, [args, dispatch]);
  return null;
}
