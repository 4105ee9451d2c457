// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest';
import { createSentryReporter } from './sentry';
import type { ReportedEvent } from './types';

afterEach(() => vi.unstubAllGlobals());

test('a report carries the release and the user, unless the filter drops it', async () => {
  const sent: string[] = [];
  // Takes the place of fetch before the client starts, and keeps each request body as text for the
  // checks below.
  vi.stubGlobal('fetch', async (_url: string, { body }: { body: string }) => {
    sent.push(String(body));
    return new Response();
  });
  const seen: unknown[] = [];
  const reporter = createSentryReporter('https://key@reports.example/1');
  reporter.init({
    environment: 'prod',
    release: 'app@1+2',
    dist: '2',
    enableAutoSessionTracking: false,
    beforeSend<E extends ReportedEvent>(event: E, { originalException }: { originalException?: unknown }) {
      // Noted before the decision, so that `seen` also holds the error that is dropped.
      seen.push(originalException);
      return originalException instanceof Error && originalException.message === 'dropped' ? null : event;
    },
  });
  reporter.setUser({ id: 'u1' });
  const errors = [new Error('dropped'), new Error('kept')];
  for (const error of errors) reporter.captureException(error);
  // Sending goes on after captureException has returned, so the test waits for the first body.
  await vi.waitFor(() => expect(sent.length).toBeGreaterThan(0));
  expect(seen).toEqual(errors);
  // Two errors went in and the filter let one through, so a single request is expected.
  expect(sent).toHaveLength(1);
  expect(sent[0]).toMatch(/"value":"kept"/);
  expect(sent[0]).toMatch(/"release":"app@1\+2"/);
  expect(sent[0]).toMatch(/"user":\{"id":"u1"/);
});
