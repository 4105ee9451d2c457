import { memo, useCallback, useEffect } from 'react';
import { Dimensions } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getIsUserLogin, getOnline, getPopUpIsOpen, getUser } from '@/core/selectors';
import { setError } from '@/core/store/errors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { toggleSnackbar } from '@/core/uiState/actions';
import { setDimensions } from '@/core/uiState/mobile';
import { DialogHost, useAlert } from '@/ui/kit/dialogs';
import { ThemeProvider, themeLookUp } from '@/ui/kit/theme';
import { AuthenticationNavigator } from '@/ui/shell/auth/AuthenticationNavigator';
import { useAccountSetUp, useFirstLoad } from '@/ui/shell/auth/accountEffects';
import { useLeaveAccount } from '@/ui/shell/auth/useLeaveAccount';
import { useErrorProcessor } from '@/ui/shell/feedback/useErrorProcessor';
import { SignedInApp } from './SignedInApp';

const trace = (label: string) => Logger.consoleLog('called', 'MainApp', label);

/** Hands each error that reaches the store to the user, once. */
function useErrorDisplay(): void {
  const dispatch = useDispatch<AppDispatch>();
  const { createSingleButtonAlert } = useAlert();
  const online = useSelector(getOnline);
  const error = useSelector((state: RootState) => state.taskReducer.error);
  const { processErrors } = useErrorProcessor({
    online,
    createSingleButtonAlert,
    setError: () => dispatch(setError(null)),
    toggleSnackbar: (args) => dispatch(toggleSnackbar(args)),
    logout: useLeaveAccount(),
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a record is shown when it arrives, and never again
  useEffect(() => {
    trace('error');
    if (error) processErrors(error);
  }, [error]);
}

/** Keeps the store told how much room there is. */
function useDimensions(): void {
  const dispatch = useDispatch<AppDispatch>();
  const report = useCallback(() => {
    trace('dimensions');
    const window = Dimensions.get('window');
    const screen = Dimensions.get('screen');
    dispatch(
      setDimensions({
        windowWidth: window.width,
        windowHeight: window.height,
        screenWidth: screen.width,
        screenHeight: screen.height,
      }),
    );
  }, [dispatch]);
  // A sign-out empties the store, and this component stays.
  const isReported = useSelector((state: RootState) => state.mobileApplicationReducer.dimensions !== null);
  useEffect(() => {
    if (!isReported) report();
  }, [isReported, report]);
  useEffect(() => {
    const subscription = Dimensions.addEventListener('change', report);
    return () => subscription.remove();
  }, [report]);
}

/**
 * The stored document is back before the accounts service has named its user. The sign-in screens would only
 * flash up meanwhile.
 */
const isReturning = (state: RootState) =>
  Boolean(!state.firebase.auth.uid && getUser(state)?.calendarSettings);

/** Shows the sign-in screens or the signed-in app, and runs what both need. */
export const MainApp = memo(function MainApp() {
  useErrorDisplay();
  useDimensions();
  useFirstLoad();
  useAccountSetUp();
  const isLogin = useSelector(getIsUserLogin);
  // Quick add lies at the bottom of the screen.
  const isBottomCovered = useSelector((state: RootState) => getPopUpIsOpen(state, 'QUICK_ADD_TASK'));
  const showsSignIn = !useSelector(isReturning);
  const theme = themeLookUp(useSelector(getUser)?.theme);
  return (
    <ThemeProvider theme={theme}>
      {isLogin ? <SignedInApp /> : showsSignIn && <AuthenticationNavigator />}
      <DialogHost toastPosition={isBottomCovered ? 'top' : 'bottom'} />
    </ThemeProvider>
  );
});
