import type { ReportedEvent, ReporterOptions } from '@/platform/reports/types';

const SILENCE = 60_000;
const withoutException = 'Non-Error exception captured';

/** Lets one report of each message through in a minute, so that a failing loop does not flood the service. */
export function createReportFilter(): ReporterOptions['beforeSend'] {
  const reported = new Set<string>();

  return <E extends ReportedEvent>(event: E, { originalException }: { originalException?: unknown }) => {
    const message = originalException instanceof Error ? originalException.message : undefined;
    const isExempt = Boolean(event.extra?.withoutSentryDialog);
    if (message) {
      if (reported.has(message) && !isExempt) return null;
      reported.add(message);
      setTimeout(() => reported.delete(message), SILENCE);
    }
    const texts = [event.exception?.values?.[0]?.value, message];
    const saysNothing = event.exception && texts.some((text) => text?.startsWith(withoutException));
    return saysNothing && !isExempt ? null : event;
  };
}
