import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getUser } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { followAccount, registerEmailAndSendEmail } from '@/operations/account';
import { navigate } from '@/ui/shell/navigation/reference';
import { AuthScreens } from './authScreens';

const getUid = (state: RootState) => state.firebase.auth.uid;

/** Loads the data of whoever is signed in, and again when somebody else is. */
export function useFirstLoad(): void {
  const dispatch = useDispatch<AppDispatch>();
  const uid = useSelector(getUid);
  const userId = useSelector(getUser)?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the operation reads the two from the store
  useEffect(() => {
    dispatch(followAccount());
  }, [dispatch, uid, userId]);
}

/** Sends people whose account is not set up yet to the web app, with an e-mail that leads there. */
export function useAccountSetUp(): void {
  const dispatch = useDispatch<AppDispatch>();
  const uid = useSelector(getUid);
  const user = useSelector(getUser);
  useEffect(() => {
    if (!user || user.id !== uid || user.calendarSettings) return;
    const { email } = user;
    dispatch(registerEmailAndSendEmail(email));
    navigate(AuthScreens.EmailSent, { email });
  }, [dispatch, uid, user]);
}
