import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getAlertPopUpArgs } from '@/core/selectors';
import { toggleAlertPopUp } from '@/core/uiState/actions';
import { useAlert } from '@/ui/kit/dialogs';

/** Shows the store's alert. One without a message is meant for other clients. */
export function AlertPopUp() {
  const dispatch = useDispatch();
  const { createSingleButtonAlert } = useAlert();
  const args = useSelector(getAlertPopUpArgs);

  useEffect(() => {
    if (!args.message) return;
    createSingleButtonAlert(args.message, undefined, 'ok', () => dispatch(toggleAlertPopUp({})), true);
  }, [args, createSingleButtonAlert, dispatch]);
  return null;
}
