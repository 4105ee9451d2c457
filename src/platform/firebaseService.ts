import { createFirebaseAccounts } from './accounts/firebase/accounts';
import { openAuth } from './accounts/firebase/sdk';
import { openAnalytics } from './analytics/firebase/analytics';
import { createFirebaseDocuments } from './documents/firebase/documents';
import { openFirestore } from './documents/firebase/sdk';
import { openFiles } from './files/firebase/files';
import { openCloudApp } from './firebaseApp';
import { createSentryReporter } from './reports/sentry';
import { createHttpServer } from './server/http';
import type { Service } from './types';

export interface FirebaseSettings {
  /**
   * Browser only, as the console shows it for a web app. A phone's build brings google-services.json or
   * GoogleService-Info.plist instead. Without `measurementId` the browser measures nothing.
   */
  readonly project: {
    readonly apiKey: string;
    readonly authDomain: string;
    readonly projectId: string;
    readonly appId: string;
    readonly messagingSenderId?: string;
    /** Where attached files lie. Without it nothing can be attached. */
    readonly storageBucket?: string;
    readonly measurementId?: string;
  };
  /** Phones only: the project's OAuth client id of the type "web application". */
  readonly googleWebClientId: string;
  /** Browser and phones. Empty: no error reports leave the device. */
  readonly sentryDsn: string;
}

/** The cloud set. Import this module dynamically, so that only who uses the cloud downloads its clients. */
export async function createFirebaseService(settings: FirebaseSettings): Promise<Service> {
  const app = openCloudApp(settings.project);
  const accounts = createFirebaseAccounts(openAuth(app, settings.googleWebClientId));
  const getAnalytics = await openAnalytics(app);
  return {
    app: { auth: () => accounts, analytics: getAnalytics, files: openFiles(app) },
    documents: createFirebaseDocuments(openFirestore(app)),
    server: createHttpServer(),
    reporter: createSentryReporter(settings.sentryDsn),
  };
}
