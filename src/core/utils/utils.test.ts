import { expect, test, vi } from 'vitest';
import {
  convertArrayToObject,
  cutText,
  doTogglePopup,
  getRandomUUID,
  isDeepEqual,
  isObjectEmpty,
  isValidEmailAddress,
  mapDataToArray,
  replaceOrAddObjects,
  sortFiltersByName,
} from '@/core/utils';

test.each([
  ['ann+list@mail.example.museum', true],
  ['A.B-c_d@x.io', true],
  ['', false],
  ['ann @example.org', false],
  ['ann@example.org ', false],
  ['ann@example.o', false],
  ['ada@studio.solutions', true],
  ['ann@example.c0m', false],
  ['ann@localhost', false],
])('"%s" is an e-mail address: %s', (text, valid) => {
  expect(isValidEmailAddress(text)).toBe(valid);
});

test('new items replace those with their key, or are appended', () => {
  const items = [
    { id: 'a', n: 1 },
    { guid: 'b', n: 1 },
  ];
  const newItems = [
    { guid: 'b', n: 2 },
    { id: 'c', n: 2 },
    { id: 'c', n: 3 },
    { id: 'a', n: 2 },
  ];
  expect(replaceOrAddObjects(items, newItems)).toEqual([
    { id: 'a', n: 2 },
    { guid: 'b', n: 2 },
    { id: 'c', n: 2 },
    { id: 'c', n: 3 },
  ]);
});

test('maps and lists', () => {
  expect(mapDataToArray<object>({ a: { n: 1 }, b: null, c: { id: 'own' } })).toEqual([
    { id: 'a', n: 1 },
    { id: 'own' },
  ]);
  expect(mapDataToArray(undefined)).toEqual([]);
  const [first, last] = [
    { event: { id: 'x' }, n: 1 },
    { event: { id: 'x' }, n: 2 },
  ];
  expect(convertArrayToObject([first, last], 'event.id')).toEqual({ x: last });
  expect([{}, [], { a: 1 }, null, ''].map(isObjectEmpty)).toEqual([true, true, false, false, false]);
});

test('filters are sorted by name whatever the case, those without a name last', () => {
  const filters = [{}, { name: 'Beta' }, { name: null }, { name: 'alpha' }];
  expect(filters.sort(sortFiltersByName)).toEqual([{ name: 'alpha' }, { name: 'Beta' }, {}, { name: null }]);
  expect(sortFiltersByName({ name: 'WORK' }, { name: 'work' })).toBe(0);
});

test('a popup waits for running animations only where the test says so', () => {
  const runAfterInteractions = vi.fn();
  const action = vi.fn();
  doTogglePopup(() => false, { runAfterInteractions }, action);
  doTogglePopup(() => true, null, action);
  expect(action).toHaveBeenCalledTimes(2);
  doTogglePopup(() => true, { runAfterInteractions }, action);
  expect(action).toHaveBeenCalledTimes(2);
  expect(runAfterInteractions).toHaveBeenCalledExactlyOnceWith(action);
});

test('ids are random and texts are not cut within a character', () => {
  expect(getRandomUUID()).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  expect(getRandomUUID()).not.toBe(getRandomUUID());
  expect([cutText('ab😀', 3), cutText('ab😀', 4)]).toEqual(['ab', 'ab😀']);
});

test('dates are equal only at the same instant', () => {
  const others = [new Date(1), new Date(2), {}];
  expect(others.map((at) => isDeepEqual({ at: new Date(1) }, { at }))).toEqual([true, false, false]);
  expect(isDeepEqual({}, new Date(1))).toBe(false);
});
