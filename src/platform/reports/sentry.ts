import * as Sentry from '@sentry/react';
import type { ErrorReporter } from './types';

export function createSentryReporter(dsn: string): ErrorReporter {
  return {
    init: ({ enableAutoSessionTracking, ...options }) => {
      Sentry.init({
        dsn,
        ...options,
        integrations: (defaults) => [
          ...defaults.filter(({ name }) => enableAutoSessionTracking || name !== 'BrowserSession'),
          // Clicks would be recorded with the label of what was clicked, and that can be a task's title.
          Sentry.breadcrumbsIntegration({ dom: false }),
        ],
      });
    },
    setUser: (user) => Sentry.setUser({ ...user }),
    captureException: (error) => void Sentry.captureException(error),
  };
}
