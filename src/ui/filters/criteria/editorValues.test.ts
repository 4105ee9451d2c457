import { expect, test } from 'vitest';
import { type Bound, getDurationFields, readRelativeRange, typeDurationBound } from './editorValues';

test.each([
  { days: '5', number: 5 },
  { days: '3.7', number: 3 },
  { days: '12x', number: 12 },
  { days: '۱۲', number: 12 },
  { days: '0', number: 1 },
  { days: '-4', number: 1 },
  { days: '', number: undefined },
  { days: 'x1', number: undefined },
])('"$days" days count as $number', ({ days, number }) => {
  expect(readRelativeRange('PAST_X_DAYS', days)).toEqual(number && { string: 'PAST_X_DAYS', number });
});

test.each<{ typed: [Bound, string][]; bounds: unknown[] }>([
  { typed: [['lowerBound', '1:30']], bounds: [90, null] },
  { typed: [['upperBound', '0']], bounds: [null, 0] },
  { typed: [['lowerBound', '90']], bounds: ['invalid', null] },
  {
    typed: [
      ['lowerBound', '90'],
      ['lowerBound', ''],
    ],
    bounds: [null, null],
  },
  {
    typed: [
      ['lowerBound', '1h'],
      ['upperBound', '60m'],
    ],
    bounds: [60, 60],
  },
  {
    typed: [
      ['upperBound', '0'],
      ['lowerBound', '1m'],
    ],
    bounds: ['invalid', 0],
  },
  {
    typed: [
      ['lowerBound', '2h'],
      ['upperBound', '1h'],
      ['lowerBound', '30m'],
    ],
    bounds: [30, 'invalid'],
  },
])('typing $typed gives $bounds', ({ typed, bounds }) => {
  const fields = typed.reduce(
    (former, [bound, text]) => typeDurationBound(former, bound, text),
    getDurationFields({}),
  );
  expect(
    [fields.lowerBound, fields.upperBound].map(({ isValid, value }) => (isValid ? value : 'invalid')),
  ).toEqual(bounds);
});
