import { convertToValidDateFormat, getFormattedDate } from '@/core/dates';
import { RecurringEndType } from '@/core/vocabulary';
import { ChoiceLabel, RadioRow } from '@/ui/kit/touchables';
import { DatePickerButton } from '@/ui/recurrence/buttons';
import { NumberInputRow, type PageProps, RadioGroup, Row } from './controls';

export function DateRangeStep({ wizard }: PageProps) {
  const { state, send } = wizard;
  const radioOf = (endType: RecurringEndType) => ({
    checked: state.endType === endType,
    onPress: () => send({ type: 'endType', endType, today: convertToValidDateFormat() }),
  });
  const dateOf = (field: 'start' | 'dateRangeEndBy') => ({
    date: state[field],
    caption: (state[field] && getFormattedDate(state[field], true, true)) || '',
    onConfirm: (date: Date) => send({ type: 'set', values: { [field]: convertToValidDateFormat(date) } }),
  });
  const endBy = radioOf(RecurringEndType.END_UNTIL_DATE);
  return (
    <>
      <Row>
        <ChoiceLabel>Start:</ChoiceLabel>
        <DatePickerButton name="Start" {...dateOf('start')} />
      </Row>
      <RadioGroup name="End">
        <RadioRow label="No End Date" {...radioOf(RecurringEndType.NO_END)} />
        <NumberInputRow
          wizard={wizard}
          radio={radioOf(RecurringEndType.END_AFTER_N_OCCURRENCE)}
          before="End after"
          field="dateRangeEndAfter"
          after="occurrences"
          title="Number of occurrences"
          width={47}
        />
        <Row>
          <RadioRow label="End by" {...endBy} />
          <DatePickerButton
            name="End by"
            disabled={!endBy.checked}
            earliest={state.start}
            {...dateOf('dateRangeEndBy')}
          />
        </Row>
      </RadioGroup>
    </>
  );
}
