import { addEventListener, configure } from '@react-native-community/netinfo';
import type { Network } from './types';

export function createNetwork(): Network {
  // Only the device's own word counts. Otherwise the package keeps asking a server on the internet.
  configure({ reachabilityShouldRun: () => false });
  return {
    subscribe: (onChange) => addEventListener(({ isConnected, type }) => onChange({ isConnected, type })),
  };
}
