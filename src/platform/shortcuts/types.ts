import type { Stop } from '@/platform/documents/types';

/** An entry of the menu behind the app's icon on the home screen. */
export interface Shortcut {
  readonly id: string;
  readonly title: string;
  readonly subtitle?: string | null;
  readonly icon?: string | null;
  readonly params?: Readonly<Record<string, string | number | boolean | null | undefined>> | null;
}

export interface Shortcuts {
  setItems(shortcuts: readonly Shortcut[]): Promise<void>;
  /** The shortcut that started the app. It is handed out only once. */
  getInitialShortcut(): Promise<Shortcut | null>;
  isSupported(): Promise<boolean>;
  subscribe(onPicked: (shortcut: Shortcut | null) => void): Stop;
}
