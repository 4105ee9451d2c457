import { getAnalytics, isSupported, logEvent, setUserId } from 'firebase/analytics';
import type { FirebaseApp } from 'firebase/app';
import type { Analytics } from '@/platform/analytics/types';

/** Hands back a getter that fails where nothing can be measured: without an id, or with storage blocked. */
export async function openAnalytics(app: FirebaseApp): Promise<() => Analytics> {
  if (!app.options.measurementId || !(await isSupported())) {
    return () => {
      throw new Error('Analytics are not available here.');
    };
  }
  const client = getAnalytics(app);
  const analytics: Analytics = {
    setUserId: (id) => setUserId(client, id),
    logEvent: (name, parameters) => logEvent(client, name, parameters),
  };
  return () => analytics;
}
