/*
 * Checks the report filter on a fake clock, counting a report as passed when the filter returns
 * anything but null.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { createReportFilter } from './reportFilter';

afterEach(() => vi.useRealTimers());

test('one report for each message in a minute, unless it is exempt', () => {
  vi.useFakeTimers();
  const filter = createReportFilter();
  const report = (message: string, extra = {}) =>
    filter(
      { extra, exception: { values: [{ value: message }] } },
      { originalException: new Error(message) },
    ) !== null;

  expect(report('broken')).toBe(true);
  vi.advanceTimersByTime(30_000);
  expect(report('broken')).toBe(false);
  expect(report('broken', { withoutSentryDialog: true })).toBe(true);
  // The clock now stands at 61,000 ms. The first report's timer cleared the message at 60,000,
  // although the exempt report repeated it at 30,000.
  vi.advanceTimersByTime(31_000);
  expect(report('broken')).toBe(true);
  expect(report('Non-Error exception captured with keys: a')).toBe(false);
  expect(report('Non-Error exception captured', { withoutSentryDialog: true })).toBe(true);
});
