import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import {
  convertToValidDateTimeFormat,
  getFormattedDate,
  getFormattedTime,
  getHoursAndMinute,
  getMomentDate,
  getMomentForDate,
  getStartOfDay,
  hasTime,
  isBeforeNow,
  setHoursAndMinuteForDate,
  subtractMinutes,
  toLastDay,
} from '@/core/dates';
import type { AppDispatch } from '@/core/store/operation';
import { toggleAlertPopUp } from '@/core/uiState/actions';
import { Chip, useChipFrame } from '@/ui/kit/chips';
import { DateTimePickerPopUp } from '@/ui/kit/dialogs';
import { type PlanDates, validatePlan } from '@/ui/phrases';
import { LabelledRow } from '@/ui/shared/LabelledRow';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet } from '@/ui/shell/popups/Sheet';

const TITLE = 'Enter Completed Time';

/** The interval that is edited, or else the last hour as far as it lies in this day. */
function getFirstValues(edited: PlanDates | undefined) {
  if (edited)
    return {
      day: getMomentDate(toLastDay(edited.end)),
      from: getMomentDate(edited.start),
      to: getMomentDate(edited.end),
    };
  const now = new Date();
  const from = new Date(Math.max(subtractMinutes(now, 60).getTime(), getStartOfDay(now).valueOf()));
  return { day: now, from, to: now };
}

interface CompletedTimeProps {
  readonly edited: PlanDates | undefined;
  /** Gets local times. */
  readonly onSave: (start: string, end: string) => void;
  readonly onClose: () => void;
}

/** Asks for one interval of work that is done, within one day. */
export function CompletedTimePopUp({ edited, onSave, onClose }: CompletedTimeProps) {
  const dispatch = useDispatch<AppDispatch>();
  const frame = useChipFrame({});
  const [values, setValues] = useState(() => getFirstValues(edited));
  const [picked, setPicked] = useState<'from' | 'to'>();
  const onDay = (time: Date) => {
    const { hour, minute } = getHoursAndMinute(time);
    return setHoursAndMinuteForDate(getStartOfDay(values.day), hour, minute);
  };

  const save = () => {
    const start = onDay(values.from);
    // Work that went on until midnight has ended with its day.
    const midnight = getStartOfDay(getMomentForDate(values.day).add(1, 'day'));
    const isUntilMidnight = !hasTime(values.to) && isBeforeNow(midnight);
    const end = isUntilMidnight ? midnight : onDay(values.to);
    if (!validatePlan({ start, end }, (alert) => dispatch(toggleAlertPopUp(alert)), true, false, false))
      return;
    onSave(convertToValidDateTimeFormat(start), convertToValidDateTimeFormat(end));
    onClose();
  };
  return (
    <Sheet label={TITLE} onClose={onClose}>
      <PopUpHeader title={TITLE} onClose={onClose} onSave={save} hideBorder />
      <View style={styles.rows}>
        <LabelledRow label="From:">
          <Chip
            text={`${getFormattedDate(values.day, true, true)}  ${getFormattedTime(values.from)}`}
            containerStyle={frame}
            onPress={() => setPicked('from')}
          />
        </LabelledRow>
        <LabelledRow label="To:">
          <Chip text={getFormattedTime(values.to)} containerStyle={frame} onPress={() => setPicked('to')} />
        </LabelledRow>
      </View>
      {picked && (
        <DateTimePickerPopUp
          isVisible
          mode={picked === 'from' ? 'datetime' : 'time'}
          date={onDay(values[picked])}
          maximumDate={new Date()}
          onConfirm={(date) => {
            setPicked(undefined);
            setValues({ ...values, day: date, [picked]: date });
          }}
          onCancel={() => setPicked(undefined)}
        />
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({ rows: { paddingBottom: 24 } });
