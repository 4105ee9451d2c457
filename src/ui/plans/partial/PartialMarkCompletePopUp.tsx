import { useState } from 'react';
import { ScrollView } from 'react-native';
import { useDispatch } from 'react-redux';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import {
  type CompletionStep,
  getAvailableSessions,
  prepareDataForPartialComplete,
  savePartialCompleteData,
} from '@/operations/sessions';
import { showConfirmCompletePopup } from '@/services/partialCompletion/edit';
import { CompletionComponent, type PartialCompleteData } from '@/services/partialCompletion/types';
import { useAlert } from '@/ui/kit/dialogs';
import { OptionRow } from '@/ui/shared/OptionRow';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { PartialCompleteContent } from './PartialCompleteContent';

/** Records work on a task, or on one of its sessions, without completing it. */
export const PartialMarkCompletePopUp = whileOpen('PARTIAL_MARK_COMPLETE', PartialMarkComplete);

const isStep = (value: unknown): value is CompletionStep => typeof value === 'object' && value !== null;
const isRecord = (step: CompletionStep): step is PartialCompleteData =>
  step.component === CompletionComponent.PARTIAL_COMPONENT && step.task !== undefined;

function PartialMarkComplete({ taskId, partialObj }: PopUpArguments['PARTIAL_MARK_COMPLETE']) {
  const dispatch = useDispatch<AppDispatch>();
  const { createTwoButtonAlert } = useAlert();
  const step: CompletionStep = isStep(partialObj) ? partialObj : {};
  const { planId } = step;
  // Without a record, a session has to be chosen first.
  const [data, setData] = useState(isRecord(step) ? step : undefined);
  const [sessions] = useState(() =>
    data
      ? undefined
      : dispatch(getAvailableSessions(taskId, planId)).filter(({ sessionProps }) => !sessionProps.status),
  );

  const close = () => dispatch(closePopUp('PARTIAL_MARK_COMPLETE'));
  const back = () => (data && sessions ? setData(undefined) : close());
  const save = (record: PartialCompleteData) => {
    const saveAs = (fullCompleted: boolean) => () => {
      dispatch(savePartialCompleteData({ ...record, fullCompleted }));
      close();
    };
    if (!showConfirmCompletePopup(record)) saveAs(false)();
    else
      createTwoButtonAlert(
        'Do you want to mark the task complete?',
        undefined,
        'No',
        saveAs(false),
        'Yes',
        saveAs(true),
      );
  };
  const title = data ? 'Partial Complete' : 'Select session to complete';
  return (
    <Sheet label={title} onClose={back} isFullHeight>
      <PopUpHeader title={title} onClose={back} onSave={data && (() => save(data))} />
      {data ? (
        <PartialCompleteContent data={data} onChange={setData} />
      ) : (
        <ScrollView>
          {sessions?.map(({ text, sessionProps: { sessionId } }) => (
            <OptionRow
              key={`${sessionId?.start} ${sessionId?.number}`}
              text={text}
              onPress={() => taskId && setData(dispatch(prepareDataForPartialComplete(taskId, sessionId)))}
            />
          ))}
        </ScrollView>
      )}
    </Sheet>
  );
}
