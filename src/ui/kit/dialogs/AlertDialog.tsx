/*
 * Draws an alert as a modal layer, with texts that scroll above a fixed row of buttons. Each way
 * out first calls onClose and then the callback of the request that belongs to it.
 */
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { DialogButtons } from './DialogButtons';
import { ModalLayer } from './ModalLayer';
import type { AlertButton, AlertRequest } from './types';

interface AlertDialogProps {
  readonly alert: AlertRequest;
  readonly onClose: () => void;
}

export function AlertDialog({ alert, onClose }: AlertDialogProps) {
  const { palette, typography } = useTheme();
  const { title, message, buttons, cancelable, onDismiss } = alert;

  const dismiss = () => {
    onClose();
    onDismiss?.();
  };

  // A button runs its own callback and not onDismiss, which is kept for leaving without an answer.
  const press = (button: AlertButton) => {
    onClose();
    button.onPress?.();
  };

  // The label joins what there is: "Saved" and "All done" read "Saved. All done", and a missing
  // part leaves no stray full stop. cancelable decides only about a touch on the backdrop.
  return (
    <ModalLayer
      label={[title, message].filter(Boolean).join('. ')}
      onBackButton={dismiss}
      onTouchBackdrop={cancelable ? dismiss : undefined}
    >
      <ScrollView testID="alert" style={styles.texts} contentContainerStyle={styles.textsContent}>
        {title ? (
          <Text role="heading" style={[typography.semiBold16px, { color: palette.neutralShare1.main }]}>
            {title}
          </Text>
        ) : null}
        {message ? (
          <Text style={[typography.normal14px, { color: palette.neutralShare3.main }]}>{message}</Text>
        ) : null}
      </ScrollView>
      <DialogButtons buttons={buttons.map((button) => ({ ...button, onPress: () => press(button) }))} />
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  texts: { flexGrow: 0, flexShrink: 1 },
  textsContent: { paddingHorizontal: 24, paddingTop: 24, paddingBottom: 12, gap: 12 },
});
