import type { Accounts } from './accounts/types';
import type { Analytics } from './analytics/types';
import type { Clipboard } from './clipboard/types';
import type { Device } from './device/types';
import type { Documents } from './documents/types';
import type { Files } from './files/types';
import type { Links } from './links/types';
import type { Network } from './network/types';
import type { Previews } from './previews/types';
import type { ErrorReporter } from './reports/types';
import type { Server } from './server/types';
import type { Shares } from './shares/types';
import type { Shortcuts } from './shortcuts/types';
import type { ValueStorage } from './storage/types';

/** The service's app, as every operation receives it from `getFirebase`. */
export interface FirebaseApp {
  auth(): Accounts;
  /** Fails where the service measures nothing. */
  analytics(): Analytics;
  /** Fails where the service keeps no files. */
  files(): Files;
}

/** What stands behind the database, the accounts and the server: one set, chosen by a build setting. */
export interface Service {
  readonly app: FirebaseApp;
  readonly documents: Documents;
  readonly server: Server;
  readonly reporter: ErrorReporter;
}

/** Every outside facility the app uses. `start` makes it and hands it down. */
export interface Platform extends Service {
  readonly device: Device;
  readonly storage: ValueStorage;
  readonly network: Network;
  readonly links: Links;
  readonly previews: Previews;
  readonly shares: Shares;
  readonly shortcuts: Shortcuts;
  readonly clipboard: Clipboard;
}
