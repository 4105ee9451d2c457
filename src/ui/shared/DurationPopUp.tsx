import { useState } from 'react';
import { ScrollView } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getFormattedDuration } from '@/core/dates';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { setTaskDuration } from '@/core/uiState/mobile';
import { updateDuration } from '@/operations/plans';
import { find } from '@/queries/tasks';
import { getDurationOptions } from '@/ui/kit/chips';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTaskDuration } from '@/ui/lists/row/useTaskDuration';
import { durationTextParser, getMinutes } from '@/ui/phrases';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { TypedText } from '@/ui/shell/popups/typedText';
import { OptionRow } from './OptionRow';
import { SearchTermInput } from './SearchTermInput';

const TITLE = 'Set task duration';

/** Sets the minutes of a task, a plan or a session, typed or chosen. */
export const DurationPopUp = whileOpen('DURATION', DurationPopUpContent);

function DurationPopUpContent({ taskId, planId, sessionId, disableRealTime }: PopUpArguments['DURATION']) {
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  const { taskDuration, taskDefaultDuration } = useTaskDuration({ task, planId, sessionId });
  const stored = (taskDuration ?? taskDefaultDuration) || null;
  const [typed, setTyped] = useState<string>();
  const reading = typed === undefined ? undefined : durationTextParser(typed, true);
  const isValid = reading?.isValid ?? true;

  const close = () => dispatch(closePopUp('DURATION'));
  const save = (minutes: number | null) => {
    if (disableRealTime) dispatch(setTaskDuration(minutes ?? 0));
    else dispatch(updateDuration(taskId, planId, minutes, sessionId));
    close();
  };
  const saveShown = () => save(reading ? getMinutes(reading.hour, reading.minute) : stored);
  return (
    <Sheet label={TITLE} onClose={close} isFullHeight>
      <TypedText exists={() => Boolean(typed)} />
      <PopUpHeader title={TITLE} onClose={close} isSaveDisabled={!isValid} onSave={saveShown} />
      <SearchTermInput
        value={typed ?? getFormattedDuration(stored) ?? ''}
        placeholder="e.g. 1h 30m"
        isInValid={!isValid}
        onChangeText={setTyped}
        onEnter={() => isValid && saveShown()}
      />
      <HorizontalDivider />
      <ScrollView keyboardShouldPersistTaps="always">
        {getDurationOptions().map((minutes) => (
          <OptionRow key={minutes} text={getFormattedDuration(minutes)} onPress={() => save(minutes)} />
        ))}
      </ScrollView>
    </Sheet>
  );
}
