import { useDispatch } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import { hasUnsentWork, signOut } from '@/operations/account';
import { useAlert } from '@/ui/kit/dialogs';
import { usePlatform } from '@/ui/kit/platform';

const unsentWork =
  'Some of your changes have not been sent yet. They stay on this device until you sign in here again.';

/** Signs out, and then starts the app anew or leaves it. */
export function useLeaveAccount(): () => void {
  const dispatch = useDispatch<AppDispatch>();
  const { device } = usePlatform();
  const { createTwoButtonAlert } = useAlert();
  const leave = () => {
    // A refused sign-out has already told the user why.
    dispatch(signOut()).then(
      () => device.restart(),
      () => {},
    );
  };
  return async () => {
    // Whoever can't be told of unsent work may still leave.
    const hasUnsent = await dispatch(hasUnsentWork()).catch(() => false);
    if (!hasUnsent) leave();
    else createTwoButtonAlert('Sign out now?', unsentWork, 'Cancel', undefined, 'Sign out', leave);
  };
}
