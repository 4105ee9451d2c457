// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import { createDeviceStorage } from './deviceStorage';

const storage = createDeviceStorage();

afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

test('values come back as they were, timestamps included', async () => {
  const value = { user: { createdAt: timestampFromMillis(1_700_000_000_123), name: null }, open: ['a'] };
  await storage.write('root', value);
  expect(await createDeviceStorage().read('root')).toEqual(value);
  await storage.remove('root');
  expect(await storage.read('root')).toBeUndefined();
});

test('a value that cannot be read counts as none and is not quoted', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await storage.write('root', 'Buy milk');
  const [key = ''] = Object.keys(localStorage);
  localStorage.setItem(key, '{"name":"Buy milk"');
  expect(await storage.read('root')).toBeUndefined();
  expect(JSON.stringify(warn.mock.calls)).not.toContain('milk');
});

test('a full storage rejects and keeps what it has', async () => {
  await storage.write('root', 'old');
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const writing = storage.write('root', 'new');
  await expect(writing).rejects.toThrow('full');
  expect(await storage.read('root')).toBe('old');
});
