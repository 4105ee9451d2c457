/*
 * Shows when an event starts and ends, and lets each day and time be changed through one shared
 * picker. A press stores which edge and which part is being edited; confirming combines the picked
 * part with the untouched one and passes both to that edge's updater. The event itself stays
 * outside, so new values appear once it comes back through the props.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import {
  getEventPopupFullDateAndTimeString,
  getMomentDate,
  getNowDate,
  getUserDateFormats,
} from '@/core/dates';
import { getDateFormat, getSlotLength, getTimeFormat, getUser } from '@/core/selectors';
import { getDayOf, getLastDayOf } from '@/model/events/days';
import { DateTimePickerPopUp } from '@/ui/kit/dialogs';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import type { EventPopupLogic } from './useEventPopupContent';

/**
 * Undefined in the state means that no picker is open, so at most one can be open at a time.
 */
interface Picker {
  readonly edge: 'Start' | 'End';
  readonly mode: 'date' | 'time';
}

/** The event's start and end, each a day and a time that open their pickers. */
export function EventTimes({ event, updateEventStart, updateEventEnd }: EventPopupLogic) {
  const { palette, typography } = useTheme();
  const user = useSelector(getUser);
  const [picker, setPicker] = useState<Picker>();
  const timeFormat = getTimeFormat(user) || getUserDateFormats().timeFormat;
  const start = getMomentDate(event.start);
  const storedEnd = getMomentDate(event.end);
  // Midnight is the end of the day before.
  const end = getLastDayOf(event) === getDayOf(event.end) ? storedEnd : getMomentDate(getLastDayOf(event));
  // Uses the adjusted end, so an event that runs to midnight on 6 March is listed as ending on 5
  // March.
  const texts = getEventPopupFullDateAndTimeString(start, end, getDateFormat(user), timeFormat);
  // The keys date and time are the picker's modes too, which lets edges[edge][mode] find a
  // button's text directly.
  const edges = {
    Start: { at: start, date: texts.startDate, time: texts.startTime, update: updateEventStart },
    End: { at: end, date: texts.endDate, time: texts.endTime, update: updateEventEnd },
  };

  const drawButton = ({ edge, mode }: Picker) => (
    <TouchableWrapper
      role="button"
      aria-label={`${edge} ${mode}: ${edges[edge][mode]}`}
      onPress={() => setPicker({ edge, mode })}
      style={styles.button}
    >
      <Text style={[typography.normal16px, { color: palette.neutralShare1.main }]}>{edges[edge][mode]}</Text>
    </TouchableWrapper>
  );

  // The updater takes the day from its first argument and the time from its second. With a start
  // of 5 March 10:00, picking 7 March passes 7 March and the old start, which keeps 10:00; picking
  // a time swaps the roles.
  function confirm({ edge, mode }: Picker, picked: Date) {
    const { at, update } = edges[edge];
    setPicker(undefined);
    if (mode === 'date') update(picked, at);
    else update(at, picked);
  }

  // An all-day event has no time buttons. Days before now can't be picked, and minutes move in
  // steps of the user's slot length.
  return (
    <View>
      {(['Start', 'End'] as const).map((edge) => (
        <View key={edge} style={styles.line}>
          {drawButton({ edge, mode: 'date' })}
          {!event.allDay && drawButton({ edge, mode: 'time' })}
        </View>
      ))}
      {picker && (
        <DateTimePickerPopUp
          isVisible
          mode={picker.mode}
          date={edges[picker.edge].at}
          {...(picker.mode === 'date'
            ? { minimumDate: getNowDate() }
            : { display: 'spinner', minuteInterval: getSlotLength(user), is24Hour: timeFormat === 'HH:mm' })}
          onConfirm={(picked) => confirm(picker, picked)}
          onCancel={() => setPicker(undefined)}
        />
      )}
    </View>
  );
}

/**
 * A lone day button on an all-day event stays at the left edge.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', justifyContent: 'space-between' },
  button: { paddingVertical: 8 },
});
