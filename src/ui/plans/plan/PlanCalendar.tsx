import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { type DateTime, getStartOfThisWeek, getStartOfToday } from '@/core/dates';
import { PlanCalendarArrowIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import type { PlanDraft } from './planDraft';

/** Four weeks, whose last place is the arrow's. */
const DAY_COUNT = 27;
/** In a wide window the cells stay as large as on a phone. */
const LARGEST_CELL = 60;

interface PlanCalendarProps {
  readonly draft: PlanDraft;
  readonly endDateOnChange: (day: DateTime) => void;
  readonly onLaterDay: () => void;
}

/** The days from today on, among which the plan's end is chosen. */
export function PlanCalendar({ draft: { start, end }, endDateOnChange, onLaterDay }: PlanCalendarProps) {
  const { palette, typography } = useTheme();
  const size = Math.min(useWindowDimensions().width / 7.01, LARGEST_CELL);
  const cell = [styles.cell, { width: size, height: size, borderRadius: size / 2 }];
  const filled = { backgroundColor: palette.primaryShade6.main };
  const weekStart = getStartOfThisWeek();
  const days = Array.from({ length: DAY_COUNT }, (_, index) => weekStart.add(index, 'day'));
  const today = getStartOfToday().dayNumber;
  const firstDay = start?.dayNumber ?? today;
  const lastDay = end?.dayNumber ?? Number.NEGATIVE_INFINITY;

  const renderDay = (day: DateTime) => {
    const { dayNumber } = day;
    if (dayNumber < today) return <View key={dayNumber} style={cell} />;
    const isDisabled = dayNumber < firstDay;
    const isEnd = dayNumber === lastDay;
    const isInRange = !isDisabled && dayNumber < lastDay;
    const color = palette[isEnd ? 'appLayerBackground2' : isInRange ? 'primaryShade6' : 'neutralShare1'].main;
    return (
      <TouchableWrapper
        key={dayNumber}
        role="button"
        aria-label={day.format(`dddd, ${day.day} MMMM YYYY`)}
        aria-selected={isEnd}
        disabled={isDisabled}
        onPress={() => endDateOnChange(day)}
        style={[cell, isEnd && filled, isDisabled && styles.dim]}
      >
        <Text style={[typography.normal14px, { color }]}>{day.day}</Text>
      </TouchableWrapper>
    );
  };
  return (
    <View style={[styles.grid, { width: size * 7.01 }]}>
      {days.slice(0, 7).map((day) => (
        <View key={day.dayNumber} aria-hidden style={cell}>
          <Text style={[typography.normal14px, { color: palette.neutralShare5.main }]}>
            {day.format('dddd').charAt(0)}
          </Text>
        </View>
      ))}
      {days.map(renderDay)}
      <TouchableWrapper
        role="button"
        aria-label="A later day"
        onPress={onLaterDay}
        style={[cell, lastDay >= weekStart.dayNumber + DAY_COUNT && filled]}
      >
        <PlanCalendarArrowIcon />
      </TouchableWrapper>
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', alignSelf: 'center' },
  cell: { alignItems: 'center', justifyContent: 'center' },
  dim: { opacity: 0.5 },
});
