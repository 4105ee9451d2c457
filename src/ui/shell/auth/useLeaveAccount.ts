import { useDispatch } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import { signOut } from '@/operations/account';
import { usePlatform } from '@/ui/kit/platform';

/** Signs out, and then starts the app anew or leaves it. */
export function useLeaveAccount(): () => void {
  const dispatch = useDispatch<AppDispatch>();
  const { device } = usePlatform();
  return () => {
    // A refused sign-out has already told the user why.
    dispatch(signOut()).then(
      () => device.restart(),
      () => {},
    );
  };
}
