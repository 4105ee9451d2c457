// @vitest-environment jsdom

import { act, cleanup, render } from '@testing-library/react';
import { startTestApp } from '@tests/support/app';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { getPopUpArgs } from '@/core/selectors';
import { createPreviews } from '@/platform/previews/previews';
import type { Share } from '@/platform/shares/types';
import type { Platform } from '@/platform/types';
import { PlatformProvider } from '@/ui/kit/platform';
import { ZTShareMenu } from './ZTShareMenu';

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

const respond = (body: BodyInit, type = 'text/html', status = 200) =>
  new Response(body, { status, headers: { 'content-type': type } });
const endless = () =>
  new ReadableStream({ pull: (stream) => stream.enqueue(new TextEncoder().encode(' '.repeat(100_000))) });

const pages: Readonly<Record<string, () => Response>> = {
  'https://a.example/?a&b': () => respond('<head><TITLE lang="en">\n R&amp;D\n für all </TITLE>'),
  'https://a.example/p.png': () => respond('<title>No page</title>', 'image/png'),
  'https://a.example/endless': () => respond(endless()),
  'https://a.example/gone': () => respond('<title>Not found</title>', 'text/html', 404),
};

/** Quick add's entry after the share has been dealt with. */
async function share(data: string, mimeType = 'text/plain') {
  vi.stubGlobal('fetch', async (url: string) => pages[url]?.() ?? Promise.reject(new Error('offline')));
  const { store } = await startTestApp();
  const subscribe = vi.fn((_onShare: (share: Share) => void) => () => {});
  const facilities: Partial<Platform> = {
    previews: createPreviews(),
    shares: { getInitialShare: async () => null, subscribe },
  };
  render(
    <Provider store={store}>
      <PlatformProvider platform={facilities as Platform}>
        <ZTShareMenu />
      </PlatformProvider>
    </Provider>,
  );
  await act(async () => subscribe.mock.lastCall?.[0]({ mimeType, data }));
  return getPopUpArgs(store.getState()).QUICK_ADD_TASK;
}

test('a shared text becomes a task named after its page, and cannot break out of its link', async () => {
  const escaped = '&quot;&gt;&lt;b&gt;See\nhttps://a.example/?a&amp;b now';
  expect(await share('"><b>See\nhttps://a.example/?a&b now')).toMatchObject({
    isOpen: true,
    callFromWidget: true,
    name: 'R&D für all',
    shortNote: '"><b>See\nhttps://a.example/?a&b now',
    longNote: `<a href="${escaped}">${escaped}</a>`,
  });
});

test.each(['https://a.example/p.png', 'https://a.example/endless'])('%s gives no name', async (url) => {
  expect(await share(url)).toMatchObject({ isOpen: true, name: '', shortNote: url });
});

test.each([
  ['no link', 'text/plain'],
  ['https://a.example/gone', 'text/plain'],
  ['https://unreachable.example', 'text/plain'],
  ['https://a.example/?a&b', 'image/png'],
])('%s as %s opens nothing', async (data, mimeType) => {
  expect((await share(data, mimeType))?.isOpen).toBeFalsy();
});
