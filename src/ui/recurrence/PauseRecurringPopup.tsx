import { Fragment } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { getDeferStatusFormat } from '@/core/dates';
import type { PopUpArguments } from '@/core/popups/arguments';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { ChoiceLabel, RadioRow } from '@/ui/kit/touchables';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';
import { whileOpen } from '@/ui/shell/popups/Sheet';
import { DatePickerButton, getButtonSize } from './buttons';
import { PAUSE_TYPE, usePauseRecurring } from './usePauseRecurring';

/** Puts a recurring task on hold, or skips its sessions from one day to another. */
export const PauseRecurringPopup = whileOpen('PAUSE_RECURRING', PauseRecurringPopupContent);

const choices = [
  { type: PAUSE_TYPE.PAUSE_THIS_TASK, label: 'Pause this task' },
  { type: PAUSE_TYPE.SKIP_A_PERIOD, label: 'Skip a period' },
];

function PauseRecurringPopupContent(entry: PopUpArguments['PAUSE_RECURRING']) {
  const { close, pauseType, setPauseType, from, to, setFrom, setTo, doSkip } = usePauseRecurring(entry);
  const dates = [
    { name: 'From', date: from, onConfirm: setFrom },
    { name: 'To', date: to, onConfirm: setTo },
  ];
  return (
    <PopUpModal isOpen aria-label="Pause" onClose={close}>
      <View style={styles.body}>
        <PopUpHeader onClose={close} />
        <ScrollView contentContainerStyle={styles.content}>
          <View role="radiogroup" aria-label="Kind of pause">
            {choices.map(({ type, label }) => (
              <RadioRow
                key={type}
                label={label}
                checked={pauseType === type}
                onPress={() => setPauseType(type)}
              />
            ))}
          </View>
          <View style={styles.dates}>
            {dates.map((button) => (
              <Fragment key={button.name}>
                <ChoiceLabel style={styles.dateLabel}>{button.name}:</ChoiceLabel>
                <DatePickerButton
                  {...button}
                  caption={getDeferStatusFormat(button.date)}
                  width={115}
                  height={24}
                  disabled={pauseType === PAUSE_TYPE.PAUSE_THIS_TASK}
                />
              </Fragment>
            ))}
          </View>
        </ScrollView>
        <View style={styles.footer}>
          <ThemedButton hasHitSlop buttonType={ButtonType.TERTIARY} style={styles.button} onPress={close}>
            CANCEL
          </ThemedButton>
          <ThemedButton hasHitSlop style={styles.button} onPress={doSkip}>
            OK
          </ThemedButton>
        </View>
      </View>
    </PopUpModal>
  );
}

const styles = StyleSheet.create({
  body: { width: 300, maxWidth: '100%', flexShrink: 1 },
  content: { paddingHorizontal: 32, paddingTop: 12 },
  dates: { marginLeft: 30 },
  dateLabel: { marginTop: 8, marginBottom: 4 },
  footer: { flexDirection: 'row', justifyContent: 'flex-end', gap: 20, padding: 24 },
  button: getButtonSize(94, 24),
});
