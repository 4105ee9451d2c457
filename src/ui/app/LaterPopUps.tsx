import { type ComponentType, useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { closeAllPopups } from '@/core/popups/operations';
import {
  getAlertPopUpArgs,
  getPopUpArgs,
  getSnackbarArgs,
  hasNetwork,
  isAllDataLoaded,
} from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { loadCode } from '@/core/utils/loadCode';
import { useAlert } from '@/ui/kit/dialogs';
import { whenIdle } from '@/ui/kit/whenIdle';

const isAnyOpen = (state: RootState) => Object.values(getPopUpArgs(state)).some((entry) => entry?.isOpen);

/** Such as why no data comes. */
const isAnyToldOf = (state: RootState) =>
  [getAlertPopUpArgs(state), getSnackbarArgs(state)].some((message) => Object.keys(message).length > 0);

/**
 * The popups, which are a fifth of the app's own code and on no first screen. They are fetched once the first list
 * stands, or at the first opening.
 */
export function LaterPopUps() {
  const dispatch = useDispatch<AppDispatch>();
  const { createSingleButtonAlert } = useAlert();
  const [PopUps, setPopUps] = useState<ComponentType>();
  const isOpen = useSelector(isAnyOpen);
  const isToldOf = useSelector(isAnyToldOf);
  const isLoaded = useSelector(isAllDataLoaded);
  // A failed attempt is made again with the next opening, or once the network is back.
  const isConnected = useSelector(hasNetwork);
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (PopUps) return;
    const load = () => {
      loadCode(() => import('./AllPopUps')).then(
        ({ AllPopUps }) => setPopUps(() => AllPopUps),
        (error: Error) => {
          Logger.consoleLog('The popups could not be loaded.');
          if (!isOpen) return;
          dispatch(closeAllPopups());
          createSingleButtonAlert('', error.message, 'OK', undefined, true);
        },
      );
    };
    if (isOpen || isToldOf) load();
    else if (isLoaded) return whenIdle(load);
  }, [PopUps, isOpen, isToldOf, isLoaded, isConnected]);
  return PopUps && <PopUps />;
}
