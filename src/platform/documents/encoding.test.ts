import { expect, test } from 'vitest';
import { decode, encode } from './encoding';
import { timestamp, timestampFromMillis } from './timestamp';
import type { DocumentFields } from './types';

test('values come back from JSON as they were', () => {
  const values: DocumentFields = {
    instant: timestampFromMillis(1_735_204_800_123),
    before1970: timestamp(-1, 999_999_999),
    numbers: [Number.MAX_VALUE, 99_999_999_999_999, -0, Number.NaN, Number.NEGATIVE_INFINITY, 0.1],
    deep: [{ list: [null, { at: timestamp(0, 1) }] }, { untouched: [1, 'a'] }],
    $timestamp: [1, 2],
    $number: 'NaN',
    looksAlike: { $timestamp: [1, 2], $$timestamp: { $number: '5' } },
    half: 'a \ud83d',
  };
  const restored = decode(JSON.parse(JSON.stringify(encode(values))));
  expect(restored).toStrictEqual(values);
  // A plain assignment would lose this one.
  const text = '{"__proto__":{"$$a":1},"b":{"$timestamp":[5,0]}}';
  expect(JSON.stringify(encode(decode(JSON.parse(text))))).toBe(text);
});

test('what JSON leaves out is left out', () => {
  expect(encode({ kept: null, gone: undefined, list: [undefined, () => 1] })).toEqual({
    kept: null,
    list: [null, null],
  });
});

test('timestamps compare by value and cannot be changed', () => {
  const instant = timestampFromMillis(-1500);
  expect(instant).toEqual(timestamp(-2, 500_000_000));
  expect(instant.isEqual(timestamp(-2, 500_000_000))).toBe(true);
  expect(instant.isEqual(timestamp(-2, 500_000_001))).toBe(false);
  expect([instant.toMillis(), instant.toDate()]).toEqual([-1500, new Date(-1500)]);
  expect(() => Object.assign(instant, { seconds: 0 })).toThrow();
});
