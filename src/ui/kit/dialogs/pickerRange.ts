import {
  addMinutes,
  getHoursAndMinute,
  getNowDate,
  isValidDate,
  setHoursAndMinuteForDate,
} from '@/core/dates';
import type { DateTimePickerProps } from './types';

type PickerRange = Pick<DateTimePickerProps, 'mode' | 'minimumDate' | 'maximumDate' | 'minuteInterval'>;

/** The nearest instant that a picker offers. Its minutes count from the full hour. */
export function fitIntoRange(date: Date, range: PickerRange): Date {
  const { mode = 'date', minimumDate, maximumDate } = range;
  const step = mode === 'date' ? undefined : range.minuteInterval;
  const earlier = step ? roundDown(date, step) : date;
  if (minimumDate && earlier < minimumDate) {
    const next = step ? roundUp(minimumDate, step) : minimumDate;
    return maximumDate && next > maximumDate ? minimumDate : next;
  }
  if (maximumDate && earlier > maximumDate) return step ? roundDown(maximumDate, step) : maximumDate;
  return earlier;
}

function roundDown(date: Date, step: number): Date {
  const { hour, minute } = getHoursAndMinute(date);
  return setHoursAndMinuteForDate(date, hour, minute - (minute % step));
}

function roundUp(date: Date, step: number): Date {
  const earlier = roundDown(date, step);
  if (earlier.getTime() === date.getTime()) return date;
  const { minute } = getHoursAndMinute(earlier);
  return addMinutes(earlier, Math.min(step, 60 - minute));
}

export function getStartingDate(props: DateTimePickerProps): Date {
  const { date } = props;
  return fitIntoRange(date && isValidDate(date) ? date : getNowDate(), props);
}

const phoneSteps = [30, 20, 15, 12, 10, 6, 5, 4, 3, 2, 1] as const;

/** Phones only know steps that fill an hour: the largest of them that meets every step asked for. */
export function getPhoneMinuteInterval({ minuteInterval }: DateTimePickerProps) {
  return minuteInterval ? phoneSteps.find((step) => minuteInterval % step === 0) : undefined;
}
