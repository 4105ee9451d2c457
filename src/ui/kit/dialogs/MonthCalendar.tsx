import { type ReactNode, type Ref, useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import {
  convertToValidDateFormat,
  type DateTime,
  getMomentForDate,
  getWeekDays,
  isToday,
} from '@/core/dates';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import type { KeyEvent } from '@/ui/kit/touchables/browserProps';

/** Days are "YYYY-MM-DD" throughout. */
interface MonthCalendarProps {
  /** The calendar opens on its month, or else on the current one. */
  readonly selectedDay: string | undefined;
  /** With it, the calendar marks a range that begins with the selected day. Null while it has no end. */
  readonly rangeEnd?: string | null;
  readonly firstDay?: string;
  readonly lastDay?: string;
  /** What stands between the arrows in place of the month's name. */
  readonly renderTitle?: (month: DateTime, setMonth: (month: DateTime) => void) => ReactNode;
  readonly onChoose: (day: string) => void;
}

/** In percent. A true seventh is rounded up in some widths, and the week's last day then wraps. */
const CELL_WIDTH = 14.28;

/** Where a key leads from the day that has the focus. */
const moves: Readonly<Record<string, (day: DateTime) => DateTime>> = {
  ArrowLeft: (day) => day.subtract(1, 'day'),
  ArrowRight: (day) => day.add(1, 'day'),
  ArrowUp: (day) => day.subtract(7, 'day'),
  ArrowDown: (day) => day.add(7, 'day'),
  PageUp: (day) => day.subtract(1, 'month'),
  PageDown: (day) => day.add(1, 'month'),
  Home: (day) => day.startOf('week'),
  End: (day) => day.startOf('week').add(6, 'day'),
};

/** One month at a time, in the user's time zone and with the user's first day of the week. */
export function MonthCalendar({
  selectedDay,
  rangeEnd,
  firstDay,
  lastDay,
  renderTitle,
  onChoose,
}: MonthCalendarProps) {
  const { palette, typography } = useTheme();
  const [month, setMonth] = useState(() => getMomentForDate(selectedDay).startOf('month'));
  const isRange = rangeEnd !== undefined;
  // In a range the arrow keys only wander: each choice sets one of its ends.
  const [visitedDay, setVisitedDay] = useState<string>();
  const currentDay = (isRange && visitedDay) || selectedDay;
  const choose = (day: string) => {
    setVisitedDay(day);
    onChoose(day);
  };

  const blanks = month.since(month.startOf('week'), 'day');
  const days = Array.from({ length: month.endOf('month').day }, (_, index) => month.add(index, 'day'));
  const isOffered = (day: string) => !(firstDay && day < firstDay) && !(lastDay && day > lastDay);
  const offered = days.map((day) => convertToValidDateFormat(day)).filter(isOffered);
  // The Tab key stops at one day of the month; the arrows lead to the others.
  const tabStop = offered.find((day) => day === currentDay) ?? offered[0];

  const tabStopView = useRef<View>(null);
  const [moveCount, setMoveCount] = useState(0);
  useEffect(() => {
    if (moveCount > 0) tabStopView.current?.focus();
  }, [moveCount]);

  function move(from: DateTime, event: KeyEvent) {
    const to = moves[event.key]?.(from);
    if (!to) return;
    event.preventDefault();
    const text = convertToValidDateFormat(to);
    if (!isOffered(text)) return;
    if (isRange) setVisitedDay(text);
    else onChoose(text);
    setMonth(to.startOf('month'));
    setMoveCount(moveCount + 1);
  }

  return (
    <View style={styles.calendar}>
      <View style={styles.header}>
        <MonthArrow text="‹" label="Previous month" onPress={() => setMonth(month.subtract(1, 'month'))} />
        {renderTitle?.(month, setMonth) ?? (
          <Text
            aria-live="polite"
            style={[typography.semiBold16px, styles.title, { color: palette.neutralShare1.main }]}
          >
            {month.format('MMMM YYYY')}
          </Text>
        )}
        <MonthArrow text="›" label="Next month" onPress={() => setMonth(month.add(1, 'month'))} />
      </View>
      <View role={isRange ? 'group' : 'radiogroup'} aria-label="Day" style={styles.grid}>
        {getWeekDays().map((weekday) => (
          <View key={weekday} aria-hidden style={styles.cell}>
            <Text style={[typography.normal12px, { color: palette.neutralShare5.main }]}>
              {weekday.slice(0, 2)}
            </Text>
          </View>
        ))}
        <View style={{ width: `${blanks * CELL_WIDTH}%` }} />
        {days.map((day) => {
          const text = convertToValidDateFormat(day);
          return (
            <Day
              key={text}
              day={day}
              role={isRange ? 'checkbox' : 'radio'}
              isSelected={text === selectedDay || text === rangeEnd}
              isInRange={Boolean(selectedDay && rangeEnd && text >= selectedDay && text <= rangeEnd)}
              isDisabled={!isOffered(text)}
              tabStop={text === tabStop ? tabStopView : undefined}
              onKey={(event) => move(day, event)}
              onPress={() => choose(text)}
            />
          );
        })}
      </View>
    </View>
  );
}

interface MonthArrowProps {
  readonly text: string;
  readonly label: string;
  readonly onPress: () => void;
}

function MonthArrow({ text, label, onPress }: MonthArrowProps) {
  const { palette, typography } = useTheme();
  return (
    <TouchableWrapper role="button" aria-label={label} onPress={onPress} style={styles.arrow}>
      <Text style={[typography.normal24px, { color: palette.neutralShare3.main }]}>{text}</Text>
    </TouchableWrapper>
  );
}

interface DayProps {
  readonly day: DateTime;
  readonly role: 'radio' | 'checkbox';
  readonly isSelected: boolean;
  readonly isInRange: boolean;
  readonly isDisabled: boolean;
  /** Given to the one day that the Tab key reaches. */
  readonly tabStop: Ref<View> | undefined;
  readonly onKey: (event: KeyEvent) => void;
  readonly onPress: () => void;
}

function Day({ day, role, isSelected, isInRange, isDisabled, tabStop, onKey, onPress }: DayProps) {
  const { palette, typography } = useTheme();
  const getColor = () => {
    if (isSelected) return '#fff';
    if (isDisabled) return palette.neutralShare8.main;
    return isToday(day) ? palette.primaryShade5.main : palette.neutralShare1.main;
  };
  return (
    <View style={[styles.cell, isInRange && { backgroundColor: palette.primaryShade10.main }]}>
      <TouchableWrapper
        role={role}
        aria-checked={isSelected || isInRange}
        aria-label={day.format(`dddd, ${day.day} MMMM YYYY`)}
        disabled={isDisabled}
        ref={tabStop}
        tabIndex={tabStop ? 0 : -1}
        onKey={onKey}
        onPress={onPress}
        style={[styles.day, isSelected && { backgroundColor: palette.primaryShade6.main }]}
      >
        <Text style={[typography.normal14px, { color: getColor() }]}>{day.day}</Text>
      </TouchableWrapper>
    </View>
  );
}

const styles = StyleSheet.create({
  calendar: { paddingHorizontal: 12, paddingTop: 12 },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  title: { flex: 1, textAlign: 'center' },
  arrow: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginTop: 4 },
  cell: { width: `${CELL_WIDTH}%`, height: 38, alignItems: 'center', justifyContent: 'center' },
  day: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
});
