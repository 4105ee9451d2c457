import { expect, test, vi } from 'vitest';
import { removeEmpty } from './removeEmpty';

test('only keys without a value go, and values such as time stamps stay what they are', () => {
  const createdAt = new Date(0);
  const inner = { a: undefined, b: null };
  const record = { list: [undefined, { c: undefined, d: 0 }], inner, createdAt, e: '' };
  const onRemoved = vi.fn();
  const copy = removeEmpty(record, onRemoved);
  expect(copy).toStrictEqual({ list: [{ d: 0 }], inner: { b: null }, createdAt, e: '' });
  expect(copy.createdAt).toBe(createdAt);
  expect(onRemoved.mock.calls).toEqual([
    [record.list, '0'],
    [record.list[1], 'c'],
    [inner, 'a'],
  ]);
  expect(inner).toHaveProperty('a');
});
