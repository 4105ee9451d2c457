/*
 * Shows when a recurring plan starts and its summary text, followed by a column of buttons. The
 * texts and most of the actions come from useRecurrenceSummary, which gets the same props as this
 * component; closing goes through the owner's onClose.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { getDeferStatusFormat, getNowDate } from '@/core/dates';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { useTheme } from '@/ui/kit/theme';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { type RecurrenceSummaryProps, useRecurrenceSummary } from './useRecurrenceSummary';

const { PRIMARY, SECONDARY, TERTIARY } = ButtonType;

/** A recurring plan in words, and all that can be done with it. It brings its own header. */
export function RecurrenceSummaryPopupContent(props: RecurrenceSummaryProps) {
  // plan may be missing or have no start; the first line of text then shows the current date.
  const { plan, onClose } = props;
  const { palette, typography } = useTheme();
  const summary = useRecurrenceSummary(props);
  const text = [typography.normal14px, styles.text, { color: palette.neutralShare1.main }];

  // Asks the owner to close before the deletion is started. Both calls happen in the same press.
  function stop() {
    onClose();
    summary.onDelete();
  }

  // Built on every render, because the hold label and the handlers come from the current summary.
  // The order here is the order on screen. The fixed keys let a button keep its identity when its
  // label changes between PAUSE and RESTART. OK wraps onClose so that the press event is not
  // handed on as an argument.
  const buttons = [
    { key: 'change', label: 'CHANGE ...', type: TERTIARY, onPress: summary.changeOnClick },
    {
      key: 'hold',
      label: summary.onHold ? 'RESTART' : 'PAUSE ...',
      type: TERTIARY,
      onPress: summary.onPauseRestart,
    },
    { key: 'sessions', label: 'SESSIONS ...', type: TERTIARY, onPress: summary.onViewSessions },
    { key: 'stop', label: 'STOP', type: SECONDARY, onPress: stop },
    { key: 'ok', label: 'OK', type: PRIMARY, onPress: () => onClose() },
  ];
  return (
    <View style={styles.body}>
      <PopUpHeader onClose={onClose} />
      <ScrollView contentContainerStyle={styles.rows}>
        <Text style={text}>Starts from {getDeferStatusFormat(plan?.start || getNowDate())}</Text>
        <Text style={[text, typography.semiBold14px]}>{summary.recurringSummeryText}</Text>
        {buttons.map(({ key, label, type, onPress }) => (
          <ThemedButton key={key} buttonType={type} style={styles.button} onPress={onPress}>
            {label}
          </ThemedButton>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  body: { flexShrink: 1 },
  rows: { alignItems: 'center', gap: 8, paddingHorizontal: 24, paddingTop: 16, paddingBottom: 24 },
  text: { textAlign: 'center', marginBottom: 4 },
  button: { width: 160 },
});
