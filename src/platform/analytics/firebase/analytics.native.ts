import { getAnalytics, logEvent, setUserId } from '@react-native-firebase/analytics';
import type { getApp } from '@react-native-firebase/app';
import type { Analytics } from '@/platform/analytics/types';

export async function openAnalytics(app: ReturnType<typeof getApp>): Promise<() => Analytics> {
  const client = getAnalytics(app);
  const analytics: Analytics = {
    setUserId: (id) => void setUserId(client, id).catch(warn),
    logEvent: (name, parameters) => {
      // Unlike the browser's client this one throws at names it dislikes, in the midst of a user's action.
      try {
        logEvent(client, name, { ...parameters });
      } catch (error) {
        warn(error);
      }
    },
  };
  return () => analytics;
}

function warn(error: unknown): void {
  console.warn('An analytics call failed.', error);
}
