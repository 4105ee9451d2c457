import { useEffect, useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { SessionId } from '@/core/documents';
import type { PopUpArguments } from '@/core/popups/arguments';
import { openPopUp } from '@/core/popups/operations';
import { getUser } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { RecurrenceInfoChangesAction, SessionStatus } from '@/core/vocabulary';
import type { SessionListItem } from '@/model/recurrence/sessionList';
import { applyActionOnSelectedSessions, getAvailableSessions } from '@/operations/sessions';
import { findPlan } from '@/queries/plans';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { find } from '@/queries/tasks';

const LOAD_DELAY = 50;
const LONGEST_TITLE = 160;
const SCROLL_STEP = 32;

export const isCompleted = (row: SessionListItem) => row.sessionProps.status === SessionStatus.COMPLETED;
export const isSkipped = (row: SessionListItem) => row.sessionProps.status === SessionStatus.SKIPPED;

const struckThrough = { textDecorationLine: 'line-through', color: '#BCCCDC' } as const;

export const getExtStyle = (row: SessionListItem) => (isCompleted(row) || isSkipped(row)) && struckThrough;

export function getNormalTitle(name: string | null | undefined): string {
  if (!name) return '';
  return name.length > LONGEST_TITLE ? `${name.slice(0, LONGEST_TITLE - 3)}...` : name;
}

type RecurringSessionsProps = PopUpArguments['RECURRING_SESSIONS'] & {
  readonly onClose: () => void;
  /** Told once, after the first load, how far down the current session lies. */
  readonly scrollTo?: (offset: number) => void;
};

export function useRecurringSessions(props: RecurringSessionsProps) {
  const { taskId, planId, hasSkipAction, onClose } = props;
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  const plan = useSelector((state: RootState) => findPlan(planId, state));
  const isLeaf = useSelector((state: RootState) => isLeaveWithCheckActiveSubTasks(task, state));
  const user = useSelector(getUser);
  const [sessions, setSessions] = useState<readonly SessionListItem[]>([]);
  const scrollOnce = useRef(props.scrollTo);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the operation reads them from the store
  useEffect(() => {
    function load() {
      const rows = dispatch(getAvailableSessions(task?.id, plan?.id, null, null));
      setSessions(rows);
      scrollOnce.current?.(
        SCROLL_STEP *
          Math.max(
            0,
            rows.findIndex(({ isCurrent }) => isCurrent),
          ),
      );
      scrollOnce.current = undefined;
    }
    const timer = setTimeout(load, LOAD_DELAY);
    return () => clearTimeout(timer);
  }, [dispatch, task, plan, user, isLeaf]);

  function apply({ sessionProps: { sessionId } }: SessionListItem, action: RecurrenceInfoChangesAction) {
    if (!taskId || !sessionId) return false;
    dispatch(applyActionOnSelectedSessions(taskId, planId, [sessionId], action));
    return true;
  }

  const { COMPLETE, UNDO_COMPLETE, SKIP, UNDO_SKIP } = RecurrenceInfoChangesAction;
  return {
    title: getNormalTitle(task?.name),
    sessions,
    handleCompleteSession(row: SessionListItem) {
      if (apply(row, isCompleted(row) ? UNDO_COMPLETE : COMPLETE) && !hasSkipAction) onClose();
    },
    handleSkipSession: (row: SessionListItem) => apply(row, isSkipped(row) ? UNDO_SKIP : SKIP),
    deferIconOnClick: (sessionId: SessionId | undefined) =>
      dispatch(openPopUp('DEFER', { taskId, planId, sessionId })),

    // These two open anchored popups, which the phone doesn't have.
    planIconOnClick: (sessionId: SessionId) =>
      dispatch(openPopUp('PLAN_SUMMARY', { taskId, planId, sessionId })),
    onTimeFrameClicked({ sessionProps, planStartDate, planEndDate }: SessionListItem) {
      const { sessionId } = sessionProps;
      dispatch(
        openPopUp('DATE_RANGE_PICKER', {
          taskId,
          type: 'VIEW_SESSIONS',
          sessionId,
          initialStartDate: planStartDate,
          initialEndDate: planEndDate,
        }),
      );
    },
  };
}
