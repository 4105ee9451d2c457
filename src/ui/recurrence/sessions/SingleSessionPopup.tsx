import { useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { showPlanFor } from '@/core/dates';
import type { AppDispatch } from '@/core/store/operation';
import { updateDuration } from '@/operations/plans';
import { updateTimeFrameOfSessionId } from '@/operations/sessions';
import { Chip, DurationChip, IconButton } from '@/ui/kit/chips';
import { DateRangePicker, useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ViewSessionDeferIcon, ViewSessionSkipIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { type SessionProps, SessionStatusIcon } from './SessionRow';
import { SessionsFrame } from './SessionsFrame';
import { getExtStyle, isSkipped } from './useRecurringSessions';

interface SingleSessionPopupProps extends SessionProps {
  readonly title: string;
  readonly onSkip: () => void;
  readonly onDefer: () => void;
  readonly onClose: () => void;
}

/** One session, over the list of all. */
export function SingleSessionPopup({ title, onSkip, onDefer, onClose, ...session }: SingleSessionPopupProps) {
  const { taskId, planId, row } = session;
  const { sessionId } = row.sessionProps;
  const dispatch = useDispatch<AppDispatch>();
  const { palette, typography } = useTheme();
  const { width } = useWindowDimensions();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const [isPicking, setPicking] = useState(false);
  const chip = [styles.chip, { width: Math.min(286, width - 32), borderColor: palette.neutralShare8.main }];

  function setTimeFrame(start: string | null, end: string | null) {
    setPicking(false);
    dispatch(updateTimeFrameOfSessionId(taskId, sessionId, start, end));
  }

  return (
    <SessionsFrame name="Session" title={title} onClose={onClose}>
      <ScrollView contentContainerStyle={styles.content}>
        <Text style={[typography.boldAg20px, { color: palette.neutralShare1.main }, getExtStyle(row)]}>
          {row.text}
        </Text>
        <SessionStatusIcon {...session} icon2x />
        <Chip
          setting="Plan"
          text={showPlanFor(row.planStartDate, row.planEndDate)}
          containerStyle={chip}
          isDim={!row.hasExplicitTimeFrame || !row.isLeaf}
          onPress={() => setPicking(Boolean(row.isLeaf))}
          onLongPress={() =>
            showZtActionSheetWithOptions(['Remove Time frame'], () => setTimeFrame(null, null))
          }
        />
        <HorizontalDivider />
        {row.duration && row.isLeaf && (
          <DurationChip
            taskId={taskId}
            planId={planId}
            sessionId={sessionId}
            taskDuration={row.duration.remainingTime}
            isDim={row.duration.inherited}
            containerStyle={chip}
            onRemove={() => dispatch(updateDuration(taskId, planId, null, sessionId))}
          />
        )}
        <HorizontalDivider />
        <View style={styles.actions}>
          <IconButton
            label={isSkipped(row) ? 'Undo skip' : 'Skip'}
            icon={
              <ViewSessionSkipIcon color={palette[isSkipped(row) ? 'neutralShare6' : 'neutralShare9'].main} />
            }
            onPress={onSkip}
          />
          <IconButton label="Defer" icon={<ViewSessionDeferIcon />} onPress={onDefer} />
        </View>
      </ScrollView>
      <DateRangePicker
        isVisible={isPicking}
        headerColor={palette.neutralShare5.main}
        onConfirm={setTimeFrame}
        onCancel={() => setPicking(false)}
      />
    </SessionsFrame>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: 16, paddingBottom: 24 },
  chip: { height: 43, justifyContent: 'center', borderWidth: 1, borderRadius: 5 },
  actions: { flexDirection: 'row', gap: 64 },
});
