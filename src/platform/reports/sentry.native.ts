/*
 * Hands the reporter's calls to Sentry's React Native client, with the dsn fixed at creation.
 */
import * as Sentry from '@sentry/react-native';
import type { ErrorReporter } from './types';

export function createSentryReporter(dsn: string): ErrorReporter {
  return {
    init: (options) => Sentry.init({ dsn, ...options }),
    setUser: (user) => Sentry.setUser({ ...user }),
    captureException: (error) => void Sentry.captureException(error),
  };
}
