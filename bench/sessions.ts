import { convertToValidDateFormat, getMomentForDate } from '@/core/dates';
import type { Plan } from '@/core/documents';
import { generateSessionIdsInTimeFrame } from '@/model/recurrence/generate';
import { compare, type Row } from './measure';

/** Sessions are kept as long as their plan is, so each round needs plans of its own. */
const createDailyPlans = (start: string): Plan[] =>
  Array.from({ length: 200 }, (_, index) => ({
    id: `plan${index}`,
    start,
    recurrencePattern: {
      rule: 'FREQ=DAILY;WKST=MO;INTERVAL=1',
      optionType: 'DAILY',
      xTimes: 1,
      sessionWindow: 1,
    },
  }));

const generate = (plans: readonly Plan[]) =>
  plans.map((plan) => generateSessionIdsInTimeFrame(plan, null, undefined, undefined, true));

/** A series that goes on for ever must not cost more the longer it has gone on. */
export async function measureSessions(): Promise<Row> {
  const now = getMomentForDate();
  const tenYearsAgo = convertToValidDateFormat(now.subtract(10, 'year'));
  const monthAgo = convertToValidDateFormat(now.subtract(1, 'month'));
  let old: Plan[] = [];
  let young: Plan[] = [];
  const figure = await compare('sessions of 200 daily plans, 10 years old', 2, {
    prepare() {
      old = createDailyPlans(tenYearsAgo);
      young = createDailyPlans(monthAgo);
    },
    work: () => generate(old),
    yardstick: () => generate(young),
  });
  return { ...figure, growth: null, growthLimit: null };
}
