import { expect, test } from 'vitest';
import {
  getColor,
  getColorObjectFromColorName,
  getFontColorByBackground,
  getInitialColorObj,
  getZTColors,
} from '@/core/colors';

test('a named colour is a new record each time', () => {
  const grey = getColorObjectFromColorName('GREY');
  expect(grey).toEqual({ bg: '#E8E8E8', sb: '#B8B8B8', fg: '#474747' });
  expect(getColorObjectFromColorName('GREY')).not.toBe(grey);
  expect(getInitialColorObj()).toEqual(getColorObjectFromColorName('COLOR12'));
  expect(['grey', 'COLOR13', 'constructor', undefined].map(getColorObjectFromColorName)).toEqual(
    Array(4).fill(null),
  );
});

test('a document without a colour of its own takes the inherited one', () => {
  const inheritedConfigs = { color: { sb: '#111111' } };
  expect(getColor({ color: { sb: '#222222' }, inheritedConfigs })).toBe('#222222');
  expect(getColor({ color: {}, inheritedConfigs })).toBe('#111111');
  expect(getColor({ color: null })).toBeUndefined();
});

test.each([
  ['d81b60', '#FCE4EC'],
  ['#D81B60', '#ffffff'],
  ['#269dae', '#ccfaff'],
  ['fff', '#4d4d4d'],
  ['', '#ffffff'],
])('the text on "%s" is %s', (background, text) => {
  expect(getFontColorByBackground(background)).toBe(text);
});

test('every swatch has a text colour', () => {
  const swatches = getZTColors().flat();
  expect(swatches).toHaveLength(30);
  expect(swatches.filter((swatch) => getFontColorByBackground(swatch.slice(1)) === '#ffffff')).toEqual([]);
});
