import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getFormattedDate, getFormattedDuration, getFormattedTime, showPlanFor } from '@/core/dates';
import { getTaskDuration } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { setTaskDuration } from '@/core/uiState/mobile';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import {
  addNewEvent,
  deletePartialEvent,
  updateManuallyRemainingTime,
  updatePartialEvent,
} from '@/services/partialCompletion/edit';
import type { PartialCompleteData, WorkedEvent } from '@/services/partialCompletion/types';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { Chip, DurationChip, useChipFrame } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { PlusIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { useEvent } from '@/ui/kit/useEvent';
import { LabelledRow } from '@/ui/shared/LabelledRow';
import { CompletedTimePopUp } from './CompletedTimePopUp';

interface ContentProps {
  readonly data: PartialCompleteData;
  readonly onChange: (data: PartialCompleteData) => void;
}

/** What is left of each plan, or else of the session or the task. */
function getRemainingRows({ plans, session, duration }: PartialCompleteData) {
  const entries = Object.values(plans ?? {});
  if (entries.length > 0)
    return entries.map(({ plan, text, duration }) => ({ planId: plan.id, text, duration }));
  const [start, end] = [session?.planStartDate ?? null, session?.planEndDate ?? null];
  return [{ planId: null, text: start || end ? showPlanFor(start, end) : 'No plan', duration }];
}

/** The duration popup leaves its choice in the store. It goes to the row that asked, and only once. */
function useChosenDuration({ data, onChange }: ContentProps) {
  const dispatch = useDispatch<AppDispatch>();
  const minutes = useSelector(getTaskDuration);
  const asking = useRef<{ readonly planId: string | null }>(undefined);
  const take = useEvent(() => {
    if (asking.current) onChange(updateManuallyRemainingTime(asking.current.planId, data, minutes));
    dispatch(setTaskDuration(0));
  });
  useEffect(() => {
    if (minutes !== 0) take();
  }, [minutes]);
  return (planId: string | null) => {
    asking.current = { planId };
  };
}

/** Edits the record of work done in part. Nothing here writes. */
export function PartialCompleteContent({ data, onChange }: ContentProps) {
  const { palette, typography } = useTheme();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const frame = useChipFrame({});
  const ask = useChosenDuration({ data, onChange });
  const [dialog, setDialog] = useState<{ readonly edited?: WorkedEvent }>();

  const offerActions = (event: WorkedEvent) =>
    showZtActionSheetWithOptions(['Edit', 'Delete'], (index) =>
      index === 0 ? setDialog({ edited: event }) : onChange(deletePartialEvent(event.id, data)),
    );
  const color = palette.neutralShare1.main;
  const cell = [typography.normal14px, { color }];
  return (
    <>
      <ScrollView>
        <Text role="heading" style={[typography.semiBold16px, styles.title, { color }]}>
          {`${data.task.name ?? ''} ${data.session?.sessionText ?? ''}`}
        </Text>
        <LabelledRow label="Remaining effort (time):" />
        {getRemainingRows(data).map(({ planId, text, duration }) => (
          <LabelledRow key={planId} label={text}>
            <DurationChip
              allowEmptyChip
              disableRealTime
              taskDuration={duration?.remainingTime}
              onOpen={() => ask(planId)}
              onRemove={() => onChange(updateManuallyRemainingTime(planId, data, 0))}
            />
          </LabelledRow>
        ))}
        <HorizontalDivider marginTop={12} marginBottom={12} />
        <LabelledRow label="Total completed time:">
          <Chip
            text={getFormattedDuration(data.totalCompletedTime) ?? ''}
            containerStyle={frame}
            disableOnPress
          />
        </LabelledRow>
        <LabelledRow label="Completed time(s)" />
        {data.events
          .filter(({ action }) => action !== 'REMOVED')
          .map((event) => (
            <TouchableWrapper
              key={event.id}
              role="button"
              onPress={() => offerActions(event)}
              style={styles.interval}
            >
              <Text numberOfLines={1} style={[cell, styles.day]}>
                {getFormattedDate(event.start, true, true)}
              </Text>
              <Text numberOfLines={1} style={[cell, styles.times]}>
                {`${getFormattedTime(event.start)} - ${getFormattedTime(event.end)}`}
              </Text>
              <Text numberOfLines={1} style={[cell, styles.length]}>
                {getFormattedDuration(getEventDuration(event))}
              </Text>
            </TouchableWrapper>
          ))}
        <ThemedButton buttonType={ButtonType.TERTIARY} style={styles.add} onPress={() => setDialog({})}>
          <PlusIcon />
          {' Add time'}
        </ThemedButton>
      </ScrollView>
      {/* Outside the list, since on iOS it covers only what it stands in. */}
      {dialog && (
        <CompletedTimePopUp
          edited={dialog.edited}
          onSave={(start, end) =>
            onChange(
              dialog.edited
                ? updatePartialEvent(dialog.edited.id, start, end, data)
                : addNewEvent(start, end, data),
            )
          }
          onClose={() => setDialog(undefined)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  title: { marginHorizontal: 24, marginVertical: 16 },
  add: { alignSelf: 'flex-start', marginHorizontal: 16, marginVertical: 8 },
  interval: { height: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 24 },
  // In a narrow window the day gives way to the times.
  day: { width: '30%', flexShrink: 1 },
  times: { minWidth: '45%', flexShrink: 0, textAlign: 'center' },
  length: { width: '25%', flexShrink: 0, textAlign: 'right' },
});
