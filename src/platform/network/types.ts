import type { Stop } from '@/platform/documents/types';

export interface NetworkState {
  /** Null while it is not known yet. */
  readonly isConnected: boolean | null;
  readonly type: string;
}

export interface Network {
  /** Reports the present state soon after subscribing, then every change. */
  subscribe(onChange: (state: NetworkState) => void): Stop;
}
