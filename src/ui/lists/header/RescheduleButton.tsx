import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import { AlertMessages } from '@/core/rest/messages';
import { getOnline } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { toggleAlertPopUp } from '@/core/uiState/actions';
import { reschedule } from '@/operations/schedule';
import { announce } from '@/ui/kit/dialogs';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { alertType } from '@/ui/shell/feedback/messageKinds';

export const RescheduleButton = memo(function RescheduleButton() {
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const online = useSelector(getOnline);
  const press = async () => {
    if (!online) {
      dispatch(toggleAlertPopUp({ message: AlertMessages.offlineMessage, type: alertType.ERROR_MESSAGE }));
      return;
    }
    Logger.addAction('mobile_update_schedule_clicked');
    dispatch(openPopUp('RESCHEDULE_POPUP'));
    // The rows that follow are new, and those who hear them don't see that.
    if (await dispatch(reschedule())) announce('Schedule updated.');
  };
  return (
    <View style={[styles.strip, { backgroundColor: palette.neutralShare8.main }]}>
      <TouchableWrapper role="button" onPress={press} style={styles.button}>
        <Text style={[typography.normal16px, { color: palette.neutralShare1.main }]}>Update Schedule</Text>
      </TouchableWrapper>
    </View>
  );
});

const styles = StyleSheet.create({
  strip: { alignItems: 'flex-end' },
  button: { minWidth: 165, height: 46, paddingRight: 25, alignItems: 'flex-end', justifyContent: 'center' },
});
