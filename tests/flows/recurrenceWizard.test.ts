import { startCommandTab } from '@tests/support/commands';
import { enter, kind, next, option, runWizard, tab } from '@tests/support/wizard';
import { afterEach, expect, test, vi } from 'vitest';
import { getUser } from '@/core/selectors';
import { getRecurringPattern, setPlan } from '@/operations/plans';
import { reschedule } from '@/operations/schedule';
import { getAvailableSessions } from '@/operations/sessions';
import { getAllEvents } from '@/queries/events';
import type { WizardAction } from '@/ui/recurrence/wizard/reducer';
import { getFinalRecurringPatternObject, getWizardPage } from '@/ui/recurrence/wizard/state';

afterEach(() => void vi.useRealTimers());

const set = (values: Extract<WizardAction, { type: 'set' }>['values']): WizardAction => ({
  type: 'set',
  values,
});
const untick = (names: string) => names.split(' ').map((name): WizardAction => ({ type: 'toggleDay', name }));
const monthly = [next, tab('MONTHLY')];
const yearly: WizardAction[] = [
  next,
  tab('YEARLY'),
  { type: 'toggleMonth', month: 6 },
  { type: 'toggleMonth', month: 2 },
  next,
];

/**
 * The choices, and the first sessions with their last days, from Wednesday, 10 June 2026 on. Weeks begin on
 * Monday. A series marked "end" has no more.
 */
const cases: Readonly<Record<string, readonly [WizardAction[], string]>> = {
  DAILY: [
    [
      { type: 'endType', endType: 'END_AFTER_N_OCCURRENCE', today: '' },
      enter('dateRangeEndAfter', '2'),
      next,
      enter('interval', '3'),
      enter('xTimes', '2'),
    ],
    '06-10 06-10 06-13 06-13 end',
  ],
  DAILY_EVERY_SELECTED_DAYS: [
    [
      { type: 'endType', endType: 'END_UNTIL_DATE', today: '' },
      set({ dateRangeEndBy: '2026-06-18' }),
      next,
      option('DAILY_EVERY_SELECTED_DAYS'),
      ...untick('Tue Wed Fri Sat Sun'),
    ],
    '06-11 06-15 06-18 end',
  ],
  WEEKLY_EVERY_SELECTED_DAYS: [
    [
      next,
      tab('WEEKLY'),
      option('WEEKLY_EVERY_SELECTED_DAYS'),
      enter('interval', '2'),
      ...untick('Mon Tue Wed Thu Sat'),
    ],
    '06-12 06-14 06-26 06-28',
  ],
  WEEKLY_ANY_SELECTED_DAYS: [
    [next, tab('WEEKLY'), enter('xTimes', '2'), { type: 'rotateLeft' }, { type: 'rotateLeft' }],
    '06-10..06-16 06-10..06-16 06-17..06-23',
  ],
  MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY: [
    [...monthly, next, enter('onDay', '12'), enter('interval', '2')],
    '06-12 08-12 10-12',
  ],
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS: [
    [
      ...monthly,
      next,
      option('MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS'),
      enter('onDay', '11'),
      enter('endOnDay', '14'),
    ],
    '06-11..06-14 07-11..07-14',
  ],
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY: [
    [...monthly, next, option('MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY'), enter('onDay', '15')],
    '06-15..06-30 07-15..07-31',
  ],
  MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY: [
    [...monthly, next, option('MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY')],
    '06-30 07-31 08-31',
  ],
  MONTHLY_CERTAIN_WEEK_DAYS: [
    [
      ...monthly,
      kind('TYPE2'),
      next,
      set({ dayPositionInMonth: 2, selectedDays: ['Friday'] }),
      enter('withInDays', '2'),
    ],
    '06-12..06-14 07-10..07-12 08-14..08-16',
  ],
  MONTHLY_DURING_CERTAIN_WEEK: [
    [...monthly, kind('TYPE3'), next, set({ weekPositionInMonth: 3 })],
    '06-15..06-21 07-20..07-26',
  ],
  MONTHLY_X_TIMES: [
    [set({ start: '2026-07-01' }), ...monthly, kind('TYPE4'), enter('xTimes', '2')],
    '07-01..07-31 07-01..07-31 08-01..08-31',
  ],
  YEARLY_MONTH_OF_YEAR_ON_DAY: [[...yearly, next, enter('onDay', '12')], '06-12 2027-02-12 2027-06-12'],
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS: [
    [
      ...yearly,
      next,
      option('YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS'),
      enter('onDay', '11'),
      enter('endOnDay', '14'),
    ],
    '06-11..06-14 2027-02-11..2027-02-14',
  ],
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY: [
    [...yearly, next, option('YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY'), enter('onDay', '15')],
    '06-15..06-30 2027-02-15..2027-02-28',
  ],
  YEARLY_MONTH_OF_YEAR_ON_LAST_DAY: [
    [...yearly, next, option('YEARLY_MONTH_OF_YEAR_ON_LAST_DAY')],
    '06-30 2027-02-28',
  ],
  YEARLY_MONTH_OF_YEAR_WEEK_DAYS: [
    [...yearly, kind('TYPE2'), next, set({ dayPositionInMonth: -1, selectedDays: ['Tuesday'] })],
    '06-30 2027-02-23',
  ],
  YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK: [
    [...yearly, kind('TYPE3'), next, set({ weekPositionInMonth: 3 })],
    '06-15..06-21 2027-02-15..2027-02-21',
  ],
  YEARLY_MONTH_OF_YEAR_X_TIMES: [
    [set({ start: '2026-07-01' }), ...yearly, kind('TYPE4'), enter('xTimes', '2')],
    '2027-02-01..2027-02-28 2027-02-01..2027-02-28 2027-06-01..2027-06-30',
  ],
  YEARLY_DURING_CERTAIN_WEEKS: [
    [next, tab('YEARLY'), option('YEARLY_DURING_CERTAIN_WEEKS'), enter('weekNo', '25')],
    '06-15..06-21 2027-06-21..2027-06-27',
  ],
  PERIODICALLY: [
    [next, tab('PERIODICALLY'), enter('interval', '4'), enter('withInDays', '2')],
    '06-10..06-12 end',
  ],
};

test.each([
  { timezone: 'Pacific/Auckland', offset: '+12:00' },
  { timezone: 'America/Los_Angeles', offset: '-07:00' },
])(
  'every kind of recurrence has its sessions, and is scheduled within them, in $timezone',
  async ({ timezone, offset }) => {
    const app = await startCommandTab();
    const { dispatch, getState } = app;
    vi.setSystemTime(new Date(`2026-06-10T06:00:00${offset}`));
    const calendarSettings = { ...getUser(getState())?.calendarSettings, timezone, startDayOfWeek: 'MON' };
    await app.service.documents.batch().update(`users/${app.uid}`, { calendarSettings }).commit();
    await vi.waitUntil(() => getUser(getState())?.calendarSettings?.timezone === timezone);

    const tasks = [];
    for (const [type, [choices, expected]] of Object.entries(cases)) {
      const id = await app.add(type);
      const state = runWizard([...choices, next], dispatch(getRecurringPattern(id)), true);
      expect([state.optionType, getWizardPage(state)]).toEqual([type, 'bestTimes']);
      await app.run(
        setPlan(id, null, 'HAS_RECURRING_PLAN', null, null, getFinalRecurringPatternObject(state)),
      );
      tasks.push({ id, type, expected });
    }
    await dispatch(reschedule());

    for (const { id, type, expected } of tasks) {
      const [plan] = app.plansOf(id);
      const rows = dispatch(getAvailableSessions(id, plan?.id, '2026-06-01', '2027-12-31'));
      const frames = rows.map((row) => [...new Set([row.planStartDate, row.planEndDate])].join('..'));
      const found = [...frames, 'end'].slice(0, expected.split(' ').length);
      expect.soft(found.join(' ').replaceAll('2026-', ''), type).toBe(expected);

      const events = getAllEvents(getState()).filter(({ taskId }) => taskId === id);
      if (expected < '06-20') expect.soft(events.length, type).toBeGreaterThan(0);
      for (const { start, sessionId } of events) {
        const row = rows.find(({ sessionProps }) => sessionProps.sessionId?.start === sessionId?.start);
        const day = start?.slice(0, 10) ?? '';
        expect
          .soft(row && row.planStartDate <= day && day <= row.planEndDate, `${type} at ${start}`)
          .toBe(true);
      }

      // A changed pattern would cost the task its history.
      const reopened = runWizard([next, next, next, next], dispatch(getRecurringPattern(id, plan?.id)));
      await app.run(
        setPlan(
          id,
          plan?.id,
          'HAS_RECURRING_PLAN',
          plan?.start,
          null,
          getFinalRecurringPatternObject(reopened),
        ),
      );
      expect.soft(app.plansOf(id)[0]?.recurrencePattern, `${type} reopened`).toEqual(plan?.recurrencePattern);
    }
    expect(app.takeReports()).toEqual([]);
  },
  60_000,
);
