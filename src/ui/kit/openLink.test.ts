/*
 * Checks which addresses `openLink` passes on, and that its answer follows what `openUrl` does.
 */
import { expect, test, vi } from 'vitest';
import { openLink } from './openLink';

test.each([
  ['https://example.com/a?b', true],
  [' HTTP://example.com', true],
  ['mailto:ada@example.com', true],
  ['javascript:alert(1)//https://example.com', false],
  ['intent://scan#Intent;end', false],
  ['zentimo://#/app/trash', false],
  ['//example.com', false],
  [null, false],
])('%s is opened: %s', async (url, isOpened) => {
  const openUrl = vi.fn(async () => {});
  expect(await openLink({ openUrl }, url)).toBe(isOpened);
  expect(openUrl).toHaveBeenCalledTimes(isOpened ? 1 : 0);
});

test('a link that no app takes counts as not opened', async () => {
  const openUrl = () => Promise.reject(new Error('No app found.'));
  expect(await openLink({ openUrl }, 'mailto:ada@example.com')).toBe(false);
});
