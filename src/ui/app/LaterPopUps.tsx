import { type ComponentType, useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getOnline, getPopUpArgs } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { whenIdle } from '@/ui/kit/whenIdle';

const isAnyOpen = (state: RootState) => Object.values(getPopUpArgs(state)).some((entry) => entry?.isOpen);

/**
 * The popups, which are a quarter of the app's own code and on no first screen. A browser fetches them once it is
 * idle, or at the first opening.
 */
export function LaterPopUps() {
  const [PopUps, setPopUps] = useState<ComponentType>();
  const isWanted = useSelector(isAnyOpen);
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
    if (!isWanted) return whenIdle(load);
    load();
  }, [PopUps, isWanted, isOnline]);
  return PopUps && <PopUps />;
}
