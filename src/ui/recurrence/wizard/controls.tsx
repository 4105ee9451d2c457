import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { getFullNameWeekDays } from '@/core/dates';
import { IconButton } from '@/ui/kit/chips';
import { ChevronDownIcon, ChevronUpIcon } from '@/ui/kit/icons';
import { CheckBoxRow, ChoiceLabel, RadioRow } from '@/ui/kit/touchables';
import { ValueButton } from '@/ui/recurrence/buttons';
import { isDaySelected, type NumberField } from './state';
import type { Recurring } from './useRecurring';

export interface NumberInput {
  readonly field: NumberField;
  /** Heads the popup in which the number is typed. */
  readonly title: string;
}

export interface Wizard extends Recurring {
  readonly openNumber: (input: NumberInput) => void;
}

export interface PageProps {
  readonly wizard: Wizard;
}

export function Row({ children }: { readonly children: ReactNode }) {
  return <View style={styles.row}>{children}</View>;
}

export function RadioGroup({ name, children }: { readonly name: string; readonly children: ReactNode }) {
  return (
    <View role="radiogroup" aria-label={name} style={styles.group}>
      {children}
    </View>
  );
}

interface NumberInputRowProps extends PageProps, NumberInput {
  readonly before?: string;
  readonly after?: string;
  /** Stands before the first text. The number can be changed only while it is chosen. */
  readonly radio?: { readonly checked: boolean; readonly onPress: () => void };
  readonly disabled?: boolean;
  readonly width?: number;
}

export function NumberInputRow(props: NumberInputRowProps) {
  const { wizard, field, title, before = '', after, radio, disabled = radio?.checked === false } = props;
  return (
    <Row>
      {radio && <RadioRow {...radio} label={before} name={after && `${before} ... ${after}`} />}
      {!radio && before !== '' && <ChoiceLabel>{before}</ChoiceLabel>}
      <ValueButton
        name={title}
        caption={String(wizard.state[field])}
        width={props.width ?? 57}
        disabled={disabled}
        onPress={() => wizard.openNumber({ field, title })}
      />
      {after !== undefined && <ChoiceLabel>{after}</ChoiceLabel>}
    </Row>
  );
}

interface WeekDaysCheckListProps extends PageProps {
  readonly disabled?: boolean;
  /** They turn the list, and with it the day on which the week begins. */
  readonly hasArrows?: boolean;
  readonly marginTop?: number;
}

export function WeekDaysCheckList({ wizard, disabled, hasArrows, marginTop = 48 }: WeekDaysCheckListProps) {
  const { state, send } = wizard;
  const arrow = { width: 133, height: 48, hitSlopValue: 0, isHidden: !hasArrows };
  return (
    <View style={[styles.days, !hasArrows && { marginTop }]}>
      <IconButton
        {...arrow}
        label="Begin the week a day later"
        icon={<ChevronUpIcon />}
        onPress={() => send({ type: 'rotateLeft' })}
      />
      {state.weekDays.map((name) => (
        <CheckBoxRow
          key={name}
          label={getFullNameWeekDays(name) ?? name}
          checked={isDaySelected(state, name)}
          disabled={disabled}
          style={styles.day}
          onPress={() => send({ type: 'toggleDay', name })}
        />
      ))}
      <IconButton
        {...arrow}
        label="Begin the week a day earlier"
        icon={<ChevronDownIcon />}
        onPress={() => send({ type: 'rotateRight' })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 32, flexShrink: 1 },
  group: { gap: 8 },
  days: { marginLeft: 30, width: 133 },
  day: { minHeight: 21, marginVertical: 3 },
});
