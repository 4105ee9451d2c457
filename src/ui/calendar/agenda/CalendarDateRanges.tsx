import { memo, useEffect, useMemo, useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import {
  convertToValidDateFormat,
  getDateWithDayInterval,
  getDifferentDaysBetween,
  getEndOfWeek,
  getStartOfWeek,
  toFormat,
} from '@/core/dates';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';

const STRIP_HEIGHT = 76;
const DAYS_OF_WEEK = 7;

/** All days are written "YYYY-MM-DD". */
interface DateRangesProps {
  readonly startDate: string;
  readonly endDate: string;
  readonly selectedDate: string;
  readonly windowWidth: number;
  readonly rowOnPress: (day: string) => void;
  readonly onFirstDayChange: (day: string) => void;
}

function getWholeWeeks(startDate: string, endDate: string): readonly string[] {
  const first = convertToValidDateFormat(getStartOfWeek(startDate));
  const length = getDifferentDaysBetween(first, convertToValidDateFormat(getEndOfWeek(endDate))) + 1;
  return Array.from({ length }, (_, index) => getDateWithDayInterval(first, index, 'YYYY-MM-DD'));
}

/** The week strip. It follows the list's day; paging it by hand moves no list. */
export const CalendarDateRanges = memo(function CalendarDateRanges(props: DateRangesProps) {
  const { startDate, endDate, selectedDate, windowWidth, rowOnPress, onFirstDayChange } = props;
  const days = useMemo(() => getWholeWeeks(startDate, endDate), [startDate, endDate]);
  const side = windowWidth / DAYS_OF_WEEK;
  const strip = useRef<ScrollView>(null);

  const week = Math.max(0, Math.floor(days.indexOf(selectedDate) / DAYS_OF_WEEK));
  const showWeek = (animated: boolean) => strip.current?.scrollTo({ x: week * windowWidth, animated });
  const isLaidOut = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new day brings the strip back to its week
  useEffect(() => {
    showWeek(isLaidOut.current);
  }, [selectedDate]);

  function reportFirstDay(offset: number) {
    const day = days[Math.round(offset / side)];
    if (day) onFirstDayChange(day);
  }

  return (
    <ScrollView
      ref={strip}
      horizontal
      pagingEnabled
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => reportFirstDay(nativeEvent.contentOffset.x)}
      onContentSizeChange={() => {
        isLaidOut.current = true;
        showWeek(false);
        reportFirstDay(week * windowWidth);
      }}
      style={styles.strip}
    >
      {days
        .filter((_, index) => index % DAYS_OF_WEEK === 0)
        .map((first, index) => (
          <View key={first} style={[styles.week, { width: windowWidth }]}>
            {days.slice(index * DAYS_OF_WEEK, (index + 1) * DAYS_OF_WEEK).map((day) => (
              <DayCell
                key={day}
                day={day}
                side={side}
                isSelected={day === selectedDate}
                disabled={day < startDate || day > endDate}
                onPress={rowOnPress}
              />
            ))}
          </View>
        ))}
    </ScrollView>
  );
});

interface DayCellProps {
  readonly day: string;
  readonly side: number;
  readonly isSelected: boolean;
  readonly disabled: boolean;
  readonly onPress: (day: string) => void;
}

const DayCell = memo(function DayCell({ day, side, isSelected, disabled, onPress }: DayCellProps) {
  const { palette, typography } = useTheme();
  return (
    <View
      style={[
        styles.cell,
        { height: Math.min(side, STRIP_HEIGHT) },
        isSelected && { borderBottomColor: palette.primaryShade6.main },
        disabled && styles.disabled,
      ]}
    >
      <TouchableWrapper
        role="button"
        aria-label={toFormat(day, 'dddd, DD MMMM')}
        aria-current={isSelected ? 'date' : undefined}
        disabled={disabled}
        onPress={() => onPress(day)}
        style={[StyleSheet.absoluteFill, styles.button]}
      />
      {/* The weekday's letter is no name to call the button by, so the texts only lie over it. */}
      <View aria-hidden style={styles.texts}>
        <Text style={[typography.normal12px, { color: palette.neutralShare4.main }]}>
          {toFormat(day, 'dd')[0]}
        </Text>
        <Text style={[typography.semiBold14px, { color: palette.neutralShare1.main }]}>
          {toFormat(day, 'DD')}
        </Text>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  strip: { height: STRIP_HEIGHT, flexGrow: 0, flexShrink: 0 },
  week: { height: STRIP_HEIGHT, flexDirection: 'row', alignItems: 'center' },
  cell: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 1,
    borderBottomColor: 'transparent',
  },
  button: { outlineOffset: -2 },
  texts: { alignItems: 'center', pointerEvents: 'none' },
  disabled: { opacity: 0.5 },
});
