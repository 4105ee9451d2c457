import type { DateInput, DateTime } from '@/core/dates';
import { type DatePhrase, readPhrases } from './datePhrases';
import type { TextSpan } from './spans';

export interface DueDateRecord extends TextSpan {
  readonly customText: string;
  readonly dueDate: DateTime;
  readonly hasTime: boolean;
}

export const getDueDateRecord = ({ startIndex, endIndex, text, days, time }: DatePhrase): DueDateRecord => ({
  startIndex,
  endIndex,
  text,
  customText: text,
  dueDate: time?.end ?? time?.start ?? days.last,
  hasTime: time !== undefined,
});

/** Finds "due friday" and "deadline next week" in a task's name. */
export const DueDatePhraseParser = {
  parse: (name: string, reference: DateInput = null): readonly DueDateRecord[] =>
    readPhrases(name, reference)
      .filter(({ isDue }) => isDue)
      .map(getDueDateRecord),
};
