import { expect, test } from 'vitest';
import { ONE_DAY, recurrenceRules } from '@/core/dates';
import { getDateText, getOccurrences, getRule } from './rule';

const { RRule } = recurrenceRules;
const seed = Number(process.env.RULES_SEED ?? Math.floor(Math.random() * 2 ** 31));
let state = seed;

/** From 0 up to the limit, which is left out. */
function random(limit: number): number {
  state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0;
  return Math.floor((state / 2 ** 32) * limit);
}
const pick = (...choices: readonly string[]) => choices[random(choices.length)] ?? '';
const weekday = () => pick('MO', 'TU', 'WE', 'TH', 'FR', 'SA', 'SU');
const month = () => pick('1', '2', '3', '7,11', '2,4,6', '12');
const position = () => pick('+1', '+2', '+4', '-1');

const kinds: readonly (() => string)[] = [
  () => 'FREQ=DAILY',
  () => `FREQ=DAILY;BYDAY=${weekday()},${weekday()},SA`,
  () => 'FREQ=WEEKLY',
  () => `FREQ=WEEKLY;BYDAY=${weekday()},${weekday()}`,
  () => 'FREQ=MONTHLY',
  () => `FREQ=MONTHLY;BYMONTHDAY=${1 + random(28)}`,
  () => 'FREQ=MONTHLY;BYMONTHDAY=28,29,30,31;BYSETPOS=-1',
  () => `FREQ=MONTHLY;BYDAY=${position()}${weekday()}`,
  () => `FREQ=MONTHLY;BYSETPOS=${pick('1', '3', '-1')};BYDAY=${weekday()}`,
  () => 'FREQ=YEARLY',
  () => `FREQ=YEARLY;BYMONTH=${month()};BYMONTHDAY=${1 + random(28)}`,
  () => `FREQ=YEARLY;BYMONTH=${month()};BYDAY=${position()}${weekday()}`,
  () => `FREQ=YEARLY;BYSETPOS=1;BYWEEKNO=${1 + random(52)}`,
  () => 'FREQ=HOURLY',
];

test(`rules have the days that a walk from their start finds (RULES_SEED=${seed})`, () => {
  for (let run = 0; run < 300; run++) {
    const start = 16_000 + random(4_000);
    const first = start - 100 + random(3_700);
    const last = first + random(500);
    const kind = kinds[random(kinds.length)]?.();
    const until = getDateText(start + random(4_000)).replaceAll('-', '');
    const end = pick('', `;COUNT=${1 + random(100)}`, `;UNTIL=${until}T000000Z`);
    const rule = `${kind};WKST=${weekday()};INTERVAL=${1 + random(5)}${end}`;

    const options = { ...RRule.parseString(rule), byhour: 0, byminute: 0, bysecond: 0 };
    const walked = new RRule({ ...options, dtstart: new Date(start * ONE_DAY) })
      .between(new Date(first * ONE_DAY), new Date(last * ONE_DAY), true)
      .map((date) => date.toISOString().slice(0, 10));
    const parsed = getRule({ rule });
    const found = parsed && getOccurrences(parsed, start, first, last).map(getDateText);
    expect(found, `${rule} from ${getDateText(start)}`).toEqual(walked);
  }
});
