import { type ComponentType, useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import {
  getAlertPopUpArgs,
  getOnline,
  getPopUpArgs,
  getSnackbarArgs,
  isAllDataLoaded,
} from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { whenIdle } from '@/ui/kit/whenIdle';

/** A popup is open, or there is something to tell, such as why no data comes. */
const isAnyOpen = (state: RootState) =>
  Object.values(getPopUpArgs(state)).some((entry) => entry?.isOpen) ||
  [getAlertPopUpArgs(state), getSnackbarArgs(state)].some((message) => Object.keys(message).length > 0);

/**
 * The popups, which are a fifth of the app's own code and on no first screen. They are fetched once the first list
 * stands, or at the first opening.
 */
export function LaterPopUps() {
  const [PopUps, setPopUps] = useState<ComponentType>();
  const isWanted = useSelector(isAnyOpen);
  const isLoaded = useSelector(isAllDataLoaded);
  // A failed attempt is made again with the next opening, or once the network is back.
  const isOnline = useSelector(getOnline);
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (PopUps) return;
    const load = () => {
      import('./AllPopUps').then(
        ({ AllPopUps }) => setPopUps(() => AllPopUps),
        () => Logger.consoleLog('The popups could not be loaded.'),
      );
    };
    if (isWanted) load();
    else if (isLoaded) return whenIdle(load);
  }, [PopUps, isWanted, isLoaded, isOnline]);
  return PopUps && <PopUps />;
}
