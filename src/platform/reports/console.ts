/*
 * Passes each captured error through the filter given to init and prints it unless the filter
 * returns null. Before init, every error is printed.
 */
import type { ErrorReporter, ReporterOptions } from './types';

/** Prints what a reporting service would receive. */
export function createConsoleReporter(): ErrorReporter {
  let beforeSend: ReporterOptions['beforeSend'] = (event) => event;
  return {
    init(options) {
      beforeSend = options.beforeSend;
    },
    setUser() {},
    captureException(error) {
      const value = error instanceof Error ? error.message : String(error);
      if (beforeSend({ exception: { values: [{ value }] } }, { originalException: error }))
        console.error(error);
    },
  };
}
