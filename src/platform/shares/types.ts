import type { Stop } from '@/platform/documents/types';

/** What another app has handed to this one. */
export interface Share {
  readonly mimeType: string | undefined;
  /** For plain text, the text itself. */
  readonly data: string;
}

export interface Shares {
  /** The share that started the app. It is handed out only once. */
  getInitialShare(): Promise<Share | null>;
  subscribe(onShare: (share: Share | null) => void): Stop;
}
