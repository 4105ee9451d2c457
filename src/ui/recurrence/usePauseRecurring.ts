import { useState } from 'react';
import { useDispatch } from 'react-redux';
import { convertToValidDateFormat } from '@/core/dates';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { SkipActionType } from '@/core/vocabulary';
import { skip } from '@/operations/sessions';

export const PAUSE_TYPE = { PAUSE_THIS_TASK: 'PAUSE_THIS_TASK', SKIP_A_PERIOD: 'SKIP_A_PERIOD' } as const;

export function usePauseRecurring({ taskId, planId }: PopUpArguments['PAUSE_RECURRING']) {
  const dispatch = useDispatch<AppDispatch>();
  const [pauseType, setPauseType] = useState<keyof typeof PAUSE_TYPE>(PAUSE_TYPE.PAUSE_THIS_TASK);
  const [{ from, to }, setPeriod] = useState(() => {
    const today = convertToValidDateFormat();
    return { from: today, to: today };
  });
  const close = () => dispatch(closePopUp('PAUSE_RECURRING'));
  return {
    close,
    pauseType,
    setPauseType,
    from,
    to,
    // A date that passes the other one takes it along.
    setFrom(date: Date) {
      const day = convertToValidDateFormat(date);
      setPeriod(day > to ? { from: day, to: day } : { from: day, to });
    },
    setTo(date: Date) {
      const day = convertToValidDateFormat(date);
      setPeriod(day < from ? { from: day, to: day } : { from, to: day });
    },
    doSkip() {
      const hasPassed = dispatch(
        pauseType === PAUSE_TYPE.PAUSE_THIS_TASK
          ? skip(taskId, planId, [], null, null, SkipActionType.TASK_ON_HOLD, true)
          : skip(taskId, planId, [], from, to, SkipActionType.SKIP_PERIOD_OF_SESSIONS, true),
      );
      if (hasPassed) close();
    },
  };
}
