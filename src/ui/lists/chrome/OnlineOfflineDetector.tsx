import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getUser } from '@/core/selectors';
import { setOnline } from '@/core/uiState/actions';
import { setNetInfoState } from '@/core/uiState/mobile';
import { usePlatform } from '@/ui/kit/platform';

/** Keeps the store told whether the device is connected, and whether the service can be reached. Shows nothing. */
export function OnlineOfflineDetector() {
  const { network, documents } = usePlatform();
  const { needsNetwork } = documents;
  const dispatch = useDispatch();
  const userId = useSelector(getUser)?.id;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another user's store starts as online again.
  useEffect(
    () =>
      network.subscribe((state) => {
        // A device that doesn't know yet is no reason to tell the user that they are offline.
        if (state.isConnected !== null) dispatch(setOnline(state.isConnected || !needsNetwork));
        dispatch(setNetInfoState(state));
      }),
    [network, needsNetwork, dispatch, userId],
  );
  return null;
}
