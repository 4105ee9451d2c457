import type { Stop } from '@/platform/documents/types';

export interface Links {
  /** The address that opened the app; null when it was opened without one. */
  getInitialUrl(): Promise<string | null>;
  subscribe(onUrl: (url: string) => void): Stop;
  /** Where the app's page is served, without a hash; null on phones. */
  getPageAddress(): string | null;
  openUrl(url: string): Promise<void>;
}
