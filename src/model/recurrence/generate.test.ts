import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import type { Plan, RecurrencePattern } from '@/core/documents';
import { generateSessionIdsInTimeFrame } from './generate';

const useZone = (timezone: string) => setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone });

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-01-20T12:00:00Z') });
  useZone('UTC');
});

afterEach(() => {
  vi.useRealTimers();
  useZone('Europe/Berlin');
});

interface Series extends RecurrencePattern {
  readonly start: string;
  readonly from?: string;
  readonly to?: string;
}

function list({ start, from, to, ...recurrencePattern }: Series): string[] {
  const plan: Plan = { id: 'plan', start, recurrencePattern };
  return generateSessionIdsInTimeFrame(plan, null, from, to, false).map(
    ({ start: day = '', number }) => day.slice(2) + (number ? `#${number}` : ''),
  );
}

const spring = { start: '2025-03-01', from: '2025-02-28', to: '2025-04-01', sessionWindow: 1 };
const threeYears = { start: '2024-01-15', from: '2024-01-01', to: '2027-01-01', sessionWindow: 1 };

test.each<{ readonly name: string; readonly series: Series; readonly days: string }>([
  {
    name: 'every third day, the ends of the frame left out',
    series: { ...spring, rule: 'FREQ=DAILY;INTERVAL=3', to: '2025-03-10' },
    days: '25-03-01 25-03-04 25-03-07',
  },
  {
    name: 'every second week on two days, the first week begun',
    series: { ...spring, start: '2025-03-05', rule: 'FREQ=WEEKLY;BYDAY=MO,WE;WKST=MO;INTERVAL=2' },
    days: '25-03-05 25-03-17 25-03-19 25-03-31',
  },
  {
    name: 'every second week, weeks from Monday',
    series: { ...spring, start: '2025-03-09', rule: 'FREQ=WEEKLY;BYDAY=SU,MO;WKST=MO;INTERVAL=2' },
    days: '25-03-09 25-03-17 25-03-23 25-03-31',
  },
  {
    name: 'every second week, weeks from Sunday',
    series: { ...spring, start: '2025-03-09', rule: 'FREQ=WEEKLY;BYDAY=SU,MO;WKST=SU;INTERVAL=2' },
    days: '25-03-09 25-03-10 25-03-23 25-03-24',
  },
  {
    name: 'once a week on any of the days, from the first day of the week',
    series: {
      ...spring,
      start: '2025-03-06',
      rule: 'FREQ=WEEKLY;BYDAY=TU,TH;WKST=MO;INTERVAL=1',
      onAnySelectedDays: true,
      sessionWindow: 7,
    },
    days: '25-03-03 25-03-10 25-03-17 25-03-24 25-03-31',
  },
  {
    name: 'the last day of the month',
    series: {
      ...threeYears,
      rule: 'FREQ=MONTHLY;BYMONTHDAY=28,29,30,31;BYSETPOS=-1;INTERVAL=1',
      to: '2024-05-01',
    },
    days: '24-01-31 24-02-29 24-03-31 24-04-30',
  },
  {
    name: 'the 31st, which short months skip',
    series: { ...threeYears, rule: 'FREQ=MONTHLY;BYMONTHDAY=31;INTERVAL=1', to: '2024-06-01' },
    days: '24-01-31 24-03-31 24-05-31',
  },
  {
    name: 'the second Tuesday',
    series: { ...threeYears, rule: 'FREQ=MONTHLY;BYDAY=+2TU;INTERVAL=1', to: '2024-04-01' },
    days: '24-02-13 24-03-12',
  },
  {
    name: 'every second year on two dates',
    series: { ...threeYears, rule: 'FREQ=YEARLY;BYMONTH=1,7;BYMONTHDAY=4;INTERVAL=2' },
    days: '24-07-04 26-01-04 26-07-04',
  },
  {
    name: 'every second year on the last day of two months',
    series: { ...threeYears, rule: 'FREQ=YEARLY;BYMONTHDAY=-1;BYMONTH=2,6;INTERVAL=2' },
    days: '24-02-29 24-06-30 26-02-28 26-06-30',
  },
  {
    name: 'every second year in the last week of two months',
    series: {
      ...threeYears,
      rule: 'FREQ=YEARLY;BYMONTH=1,4;BYDAY=-1MO;WKST=MO;INTERVAL=2',
      sessionWindow: 7,
    },
    days: '24-01-29 24-04-29 26-01-26 26-04-27',
  },
  {
    name: 'a number of times, counted from the start of the plan and not of the frame',
    series: { ...spring, start: '2025-02-26', rule: 'FREQ=DAILY;INTERVAL=1;COUNT=5' },
    days: '25-03-01 25-03-02',
  },
  {
    name: 'several sessions a day',
    series: { ...spring, rule: 'FREQ=DAILY;INTERVAL=1;COUNT=2', xTimes: 2 },
    days: '25-03-01#1 25-03-01#2 25-03-02#1 25-03-02#2',
  },
  {
    name: 'a session that is still open when the plan starts',
    series: {
      ...spring,
      start: '2025-03-12',
      rule: 'FREQ=MONTHLY;BYMONTHDAY=10;INTERVAL=1',
      sessionWindow: 5,
    },
    days: '25-03-10',
  },
  {
    name: 'a counted series whose first session would be over before the plan starts',
    series: {
      start: '2025-01-20',
      rule: 'FREQ=MONTHLY;BYMONTHDAY=10;INTERVAL=1;COUNT=3',
      optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS',
      sessionWindow: 5,
    },
    days: '25-02-10 25-03-10 25-04-10',
  },
  {
    name: 'the same where only its end is looked at',
    series: {
      start: '2025-01-20',
      from: '2025-03-31',
      to: '2025-12-31',
      rule: 'FREQ=MONTHLY;BYMONTHDAY=10;INTERVAL=1;COUNT=3',
      sessionWindow: 5,
    },
    days: '25-04-10',
  },
  { name: 'an interval of 0', series: { ...spring, rule: 'FREQ=DAILY;INTERVAL=0' }, days: '' },
  { name: '30 February', series: { ...spring, rule: 'FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=30' }, days: '' },
  {
    name: '30 February, looked for day by day',
    series: { ...spring, rule: 'FREQ=DAILY;BYMONTH=2;BYMONTHDAY=30;COUNT=3' },
    days: '',
  },
  { name: 'a position that no day has', series: { ...spring, rule: 'FREQ=MONTHLY;BYSETPOS=0' }, days: '' },
  { name: 'a rule that cannot be read', series: { ...spring, rule: 'FREQ=DAILY;EVERY=2' }, days: '' },
])('$name', ({ series, days }) => {
  expect(list(series).join(' ')).toBe(days);
});

test.each(['America/Los_Angeles', 'UTC', 'Pacific/Auckland'])(
  'in %s a daily series passes the clock change and ends on its last date',
  (timezone) => {
    useZone(timezone);
    const rule = 'FREQ=DAILY;INTERVAL=1;UNTIL=20250406T000000Z';
    expect(
      list({ start: '2025-03-08', from: '2025-03-01', to: '2025-05-01', rule, sessionWindow: 1 }),
    ).toEqual(
      Array.from({ length: 30 }, (_, day) => new Date(Date.UTC(2025, 2, 8 + day)).toISOString().slice(2, 10)),
    );
  },
);
