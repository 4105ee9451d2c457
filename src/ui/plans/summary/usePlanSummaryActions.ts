import { useDispatch } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { closeAllPopups, closePopUp, isPopupAlreadyOpen, openPopUp } from '@/core/popups/operations';
import type { AppDispatch, Operation } from '@/core/store/operation';
import { toggleSnackbar } from '@/core/uiState/actions';
import { doTogglePopup } from '@/core/utils/togglePopup';
import { AppScreens, RecurrenceInfoChangesAction } from '@/core/vocabulary';
import type { PlanSummary, PrimaryActionType } from '@/model/views/planSummaryRecord';
import { deletePlan } from '@/operations/plans';
import { applyActionOnSelectedSessions } from '@/operations/sessions';
import { updateBreadCrumbsStack } from '@/operations/views';
import { interactionScheduler, isIOS } from '@/ui/kit/interactions';
import { getNavigationRouteName, navigate } from '@/ui/shell/navigation/reference';

type Action = readonly [label: string, run?: () => void];

export function usePlanSummaryActions(data: PlanSummary) {
  const { taskId, eventId, sessionId } = data;
  const planId = data.plans?.[0]?.planId;
  const recurringPlanId = data.repeat?.[0]?.planId;
  const dispatch = useDispatch<AppDispatch>();

  const onClose = () => dispatch(closePopUp('PLAN_SUMMARY'));
  const openInstead = (opening: Operation) => {
    onClose();
    doTogglePopup(isIOS, interactionScheduler, () => dispatch(opening));
  };
  const planOnSelect = (id: string | undefined) => openInstead(openPopUp('PLAN', { taskId, planId: id }));

  const primaryActions: Readonly<Partial<Record<PrimaryActionType, Action>>> = {
    VIEW_ON_CALENDAR: [
      'View on Calendar',
      () => {
        navigate(AppScreens.CALENDAR_SCREEN, { eventId });
        dispatch(closeAllPopups());
      },
    ],
    SEE_SUGGESTION: ['See suggestion'],
    DONE: ['Done', onClose],
    EDIT_PLAN: [
      'Edit plan',
      () => {
        Logger.addAction('plan_summary_popup_edit_plan');
        planOnSelect(planId ?? recurringPlanId);
      },
    ],
    VIEW_SESSIONS: [
      'View sessions',
      () => {
        if (dispatch(isPopupAlreadyOpen('RECURRING_SESSIONS'))) dispatch(closeAllPopups());
        openInstead(
          openPopUp('RECURRING_SESSIONS', { taskId, planId: recurringPlanId, hasSkipAction: true }),
        );
      },
    ],
    VIEW_CONFLICT: [
      'View Conflict',
      () => {
        navigate(AppScreens.TASK_TREE_SCREEN, { taskId: data.conflictingDependencyOwner });
        dispatch(closeAllPopups());
      },
    ],
  };

  return {
    onClose,
    planOnSelect,
    primaryAction: data.primaryAction && primaryActions[data.primaryAction],
    planOnDelete(id: string) {
      if (taskId) dispatch(deletePlan(id, taskId, false));
      onClose();
    },
    goToTaskOnSelect() {
      if (getNavigationRouteName() === AppScreens.TASK_TREE_SCREEN) dispatch(updateBreadCrumbsStack(taskId));
      else navigate(AppScreens.TASK_TREE_SCREEN, { taskId });
      interactionScheduler.runAfterInteractions(() => {
        Logger.addAction('plan_summary_popup_go_to_task');
        dispatch(closeAllPopups());
      });
    },
    skipIconOnSelect() {
      const { SKIP } = RecurrenceInfoChangesAction;
      if (
        taskId &&
        sessionId &&
        dispatch(applyActionOnSelectedSessions(taskId, recurringPlanId, [sessionId], SKIP))
      ) {
        dispatch(toggleSnackbar({ message: 'Recurring task session skipped.' }));
      }
      onClose();
    },
    deferIconOnSelect() {
      Logger.addAction('plan_summary_popup_defer');
      dispatch(openPopUp('DEFER', { eventId, taskId, planId: recurringPlanId ?? planId, sessionId }));
    },
  };
}
