import { StyleSheet, View } from 'react-native';
import { getAllMonths } from '@/core/dates';
import { weekdayNames } from '@/core/dates/constants';
import { RecurringOptionTypes } from '@/core/vocabulary';
import { CheckBoxRow, ChoiceLabel, RadioRow } from '@/ui/kit/touchables';
import { DropDownButton } from '@/ui/recurrence/buttons';
import { NumberInputRow, type PageProps, RadioGroup, Row, WeekDaysCheckList, type Wizard } from './controls';
import { getOptionsOfTab, MONTHLY_TYPE, type MonthlyType, RECURRING_TYPE_TAB_INDEX, toNumber } from './state';

const radioOf = ({ state, send }: Wizard, option: RecurringOptionTypes) => ({
  checked: state.optionType === option,
  onPress: () => send({ type: 'option', option }),
});

interface SelectedDaysProps extends PageProps {
  readonly unit: 'day' | 'week';
  readonly onAny: RecurringOptionTypes;
  readonly onEvery: RecurringOptionTypes;
}

function SelectedDaysChoices({ wizard, unit, onAny, onEvery }: SelectedDaysProps) {
  return (
    <>
      <NumberInputRow wizard={wizard} before="Repeat" field="xTimes" after="time(s)" title="Repeat times" />
      <NumberInputRow
        wizard={wizard}
        before="every"
        field="interval"
        after={`${unit}(s)`}
        title={`Number of ${unit}s between repeats`}
      />
      <RadioGroup name="Days">
        <RadioRow label="Repeat on ANY selected day(s)" {...radioOf(wizard, onAny)} />
        <RadioRow label="Repeat on EVERY selected day(s)" {...radioOf(wizard, onEvery)} />
      </RadioGroup>
    </>
  );
}

export function DailyPage({ wizard }: PageProps) {
  const { DAILY, DAILY_EVERY_SELECTED_DAYS } = RecurringOptionTypes;
  const isOnAnyDay = wizard.state.optionType === DAILY;
  // Selected days come again week by week.
  const unit = isOnAnyDay ? 'day' : 'week';
  return (
    <>
      <SelectedDaysChoices wizard={wizard} unit={unit} onAny={DAILY} onEvery={DAILY_EVERY_SELECTED_DAYS} />
      <WeekDaysCheckList wizard={wizard} disabled={isOnAnyDay} marginTop={34} />
    </>
  );
}

export function WeeklyPage({ wizard }: PageProps) {
  const { WEEKLY_ANY_SELECTED_DAYS: onAny, WEEKLY_EVERY_SELECTED_DAYS: onEvery } = RecurringOptionTypes;
  return (
    <>
      <SelectedDaysChoices wizard={wizard} unit="week" onAny={onAny} onEvery={onEvery} />
      <WeekDaysCheckList wizard={wizard} hasArrows={wizard.state.optionType === onAny} />
    </>
  );
}

function RepeatEveryRow({ wizard, unit }: PageProps & { readonly unit: 'month' | 'year' }) {
  return (
    <NumberInputRow
      wizard={wizard}
      before="Repeat every"
      field="interval"
      after={`${unit}(s)`}
      title={`Number of ${unit}s between repeats`}
    />
  );
}

export function MonthsPage({ wizard }: PageProps) {
  const byWeek = radioOf(wizard, RecurringOptionTypes.YEARLY_DURING_CERTAIN_WEEKS);
  return (
    <>
      <RepeatEveryRow wizard={wizard} unit="year" />
      <RadioGroup name="Time of the year">
        <NumberInputRow
          wizard={wizard}
          radio={byWeek}
          before="Repeat during week"
          field="weekNo"
          title="Week number"
        />
        <RadioRow
          label="Based on months of the year"
          {...radioOf(wizard, RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_ON_DAY)}
          checked={!byWeek.checked}
        />
      </RadioGroup>
      <View style={styles.indented}>
        {getAllMonths().map((name, index) => (
          <CheckBoxRow
            key={name}
            label={name}
            checked={wizard.state.selectedMonths.includes(index + 1)}
            disabled={byWeek.checked}
            onPress={() => wizard.send({ type: 'toggleMonth', month: index + 1 })}
          />
        ))}
      </View>
    </>
  );
}

const kinds = [
  { kind: MONTHLY_TYPE.TYPE1, label: 'Repeat on certain day numbers (e.g. on 5th of each month)' },
  { kind: MONTHLY_TYPE.TYPE2, label: 'Repeat on certain weekdays (e.g. on 2nd Monday of each month)' },
  { kind: MONTHLY_TYPE.TYPE3, label: 'Repeat during a certain week (e.g. in the first week of each month)' },
];

export function KindPage({ wizard }: PageProps) {
  const radioOfKind = (kind: MonthlyType) => ({
    checked: wizard.state.monthlyRadioType === kind,
    onPress: () => wizard.send({ type: 'kind', kind }),
  });
  return (
    <RadioGroup name="Kind of repeat">
      {kinds.map(({ kind, label }) => (
        <RadioRow key={kind} label={label} style={styles.kind} {...radioOfKind(kind)} />
      ))}
      <NumberInputRow
        wizard={wizard}
        radio={radioOfKind(MONTHLY_TYPE.TYPE4)}
        before="Repeat"
        field="xTimes"
        after="times a month"
        title="Number of times a month"
      />
    </RadioGroup>
  );
}

export function DayNumbersPage({ wizard }: PageProps) {
  const { tabIndexValue } = wizard.state;
  const { onDay, betweenDays, betweenDayAndLastDay, onLastDay } = getOptionsOfTab(tabIndexValue);
  const between = radioOf(wizard, betweenDays);
  const startingDay = { wizard, before: 'Between day', field: 'onDay', title: 'Starting day' } as const;
  return (
    <>
      {tabIndexValue === RECURRING_TYPE_TAB_INDEX.MONTHLY && <RepeatEveryRow wizard={wizard} unit="month" />}
      <RadioGroup name="Days of the month">
        <NumberInputRow
          wizard={wizard}
          radio={radioOf(wizard, onDay)}
          before="On day"
          field="onDay"
          title="Day of the month"
        />
        <NumberInputRow {...startingDay} radio={between} after="and day" />
        <View style={styles.indented}>
          <NumberInputRow wizard={wizard} field="endOnDay" title="End Day" disabled={!between.checked} />
        </View>
        <NumberInputRow {...startingDay} radio={radioOf(wizard, betweenDayAndLastDay)} after="and last day" />
        <RadioRow label="On last day of the month" {...radioOf(wizard, onLastDay)} />
      </RadioGroup>
    </>
  );
}

const positionsInMonth = ['First', 'Second', 'Third', 'Fourth', 'Last'];
const LAST = -1;

function PositionButton(props: PageProps & { readonly field: 'dayPositionInMonth' | 'weekPositionInMonth' }) {
  const { wizard, field } = props;
  const position = wizard.state[field];
  return (
    <DropDownButton
      name="Position in the month"
      caption={positionsInMonth.at(position === LAST ? LAST : position - 1) ?? ''}
      options={positionsInMonth}
      onSelect={(index) =>
        wizard.send({
          type: 'set',
          values: { [field]: index === positionsInMonth.length - 1 ? LAST : index + 1 },
        })
      }
    />
  );
}

const buffer = { field: 'withInDays', title: 'Number of buffer days' } as const;

export function WeekdaysPage({ wizard }: PageProps) {
  return (
    <>
      <ChoiceLabel>Repeat on</ChoiceLabel>
      <PositionButton wizard={wizard} field="dayPositionInMonth" />
      <DropDownButton
        name="Weekday"
        caption={wizard.state.selectedDays[0] ?? ''}
        options={weekdayNames}
        onSelect={(index) =>
          wizard.send({ type: 'set', values: { selectedDays: weekdayNames.slice(index, index + 1) } })
        }
      />
      <NumberInputRow wizard={wizard} {...buffer} before="Or within" after="day(s) after then" />
    </>
  );
}

export function CertainWeekPage({ wizard }: PageProps) {
  return (
    <>
      <ChoiceLabel>Repeat during week</ChoiceLabel>
      <PositionButton wizard={wizard} field="weekPositionInMonth" />
    </>
  );
}

export function PeriodicallyPage({ wizard }: PageProps) {
  return (
    <>
      <NumberInputRow
        wizard={wizard}
        before="Repeat"
        field="interval"
        after="day(s) after completion"
        title="Number of days after completion"
      />
      <Row>
        <CheckBoxRow
          label="Or within"
          checked={toNumber(wizard.state.withInDays) > 0}
          style={styles.whole}
          onPress={() => wizard.send({ type: 'toggleBuffer' })}
        />
        <NumberInputRow wizard={wizard} {...buffer} after="day(s) after that day" />
      </Row>
    </>
  );
}

const styles = StyleSheet.create({
  indented: { marginLeft: 30 },
  kind: { marginBottom: 8 },
  whole: { flexShrink: 0 },
});
