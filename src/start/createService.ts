import { AppState } from 'react-native';
import { collections } from '@/core/shared/collections';
import { WEB_CLIENT_ID } from '@/core/shared/configuration';
import { loadCode } from '@/core/utils/loadCode';
import type { Route } from '@/platform/server/embeddedRoutes';
import type { Service } from '@/platform/types';
import { whenIdle } from '@/ui/kit/whenIdle';
import { followDeviceZone } from './deviceZone';
import { newAccountDocuments } from './newAccount';
import type { SchedulerRequest } from './schedulerRoutes';

const { USERS, TASKS, PLANS, EVENTS, TIME_MAPS, TAGS, BUDGETS, ADVANCED_FILTERS } = collections;

/** By then the first list stands, on a slow phone too. */
const ZONE_DELAY = 6000;
const ROUTES_DELAY = 10_000;

/** No first screen waits for the scheduler. */
const loadRoutes = () =>
  loadCode(() => import('./schedulerRoutes')).then(({ schedulerRoutes }) => schedulerRoutes);

const answerLater = (key: SchedulerRequest): Route => ({
  answer: async (request) => (await loadRoutes())[key].answer(request),
});

const laterRoutes: Record<SchedulerRequest, Route> = {
  'POST /scheduler/reschedule': answerLater('POST /scheduler/reschedule'),
  'POST /data/validate/tasks': answerLater('POST /data/validate/tasks'),
};

/**
 * The set behind the database, the accounts and the server. Each is loaded only where the build chose it:
 * the condition is known when the app is built, and the other set stays out of the bundle. That takes an `else`:
 * the bundler drops a branch, but not what follows a `return`.
 */
export async function createService(): Promise<Service> {
  if (process.env.EXPO_PUBLIC_SERVICE === 'firebase') {
    const { createFirebaseService } = await loadCode(() => import('@/platform/firebaseService'));
    return createFirebaseService({
      project: {
        apiKey: process.env.EXPO_PUBLIC_FIREBASE_API_KEY || '',
        authDomain: process.env.EXPO_PUBLIC_FIREBASE_AUTH_DOMAIN || '',
        projectId: process.env.EXPO_PUBLIC_FIREBASE_PROJECT_ID || '',
        appId: process.env.EXPO_PUBLIC_FIREBASE_APP_ID || '',
        messagingSenderId: process.env.EXPO_PUBLIC_FIREBASE_MESSAGING_SENDER_ID || undefined,
        storageBucket: process.env.EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET || undefined,
        measurementId: process.env.EXPO_PUBLIC_FIREBASE_MEASUREMENT_ID || undefined,
      },
      googleWebClientId: WEB_CLIENT_ID,
      sentryDsn: process.env.EXPO_PUBLIC_SENTRY_DSN || '',
    });
  } else {
    const [{ createEmbeddedService }, { openDeviceStorage }] = await loadCode(() =>
      Promise.all([import('@/platform/embeddedService'), import('@/platform/documents/embedded')]),
    );
    const service = createEmbeddedService({
      documentStorage: openDeviceStorage('zentimo-documents'),
      accountStorage: openDeviceStorage('zentimo-accounts'),
      firstCollections: [[USERS], [TASKS, PLANS, EVENTS, TIME_MAPS, TAGS, BUDGETS, ADVANCED_FILTERS]],
      newAccountDocuments,
      routes: laterRoutes,
    });
    const follow = () => {
      followDeviceZone(service).catch((error) => console.error('The time zone was not taken over.', error));
    };
    // The first list follows the zone that is stored: a browser takes long to tell the device's for the first time.
    service.app.auth().onAuthStateChanged(() => setTimeout(() => whenIdle(follow), ZONE_DELAY));
    // So that the scheduler also works once the network is gone.
    setTimeout(() => whenIdle(() => loadRoutes().catch(() => {})), ROUTES_DELAY);
    AppState.addEventListener('change', (state) => state === 'active' && follow());
    return service;
  }
}
