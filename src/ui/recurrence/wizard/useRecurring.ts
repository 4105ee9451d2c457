import { useMemo, useReducer, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { convertToValidDateFormat } from '@/core/dates';
import type { PopUpArguments } from '@/core/popups/arguments';
import { getDefaultTimeMap, getFirestoreOrderedByCollection } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { PlanActionType } from '@/model/plans/typedSettings';
import type { RecurringComponentData } from '@/model/recurrence/wizardData';
import { getRecurringPattern, setPlan } from '@/operations/plans';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { reduceWizard, type WizardAction } from './reducer';
import { getFinalRecurringPatternObject, openWizard, WIZARD_STEPS, type WizardState } from './state';

export type RecurringProps = PopUpArguments['RECURRING'] & { readonly onClose: () => void };

/** The wizard's choices from its opening on. Of what is delivered meanwhile it shows only the time maps. */
export function useRecurring({ taskId, planId, onClose }: RecurringProps) {
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  const plan = useSelector((state: RootState) => findPlan(planId, state));
  const timeMaps = useSelector((state: RootState) => getFirestoreOrderedByCollection(state, 'timemaps'));
  const defaultTimeMap = useSelector(getDefaultTimeMap);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the operation reads the default time map from the store
  const stored = useMemo(
    () => dispatch(getRecurringPattern(task?.id, plan?.id)),
    [dispatch, task, plan, defaultTimeMap],
  );
  const [state, send] = useReducer(
    (former: WizardState, action: WizardAction) => reduceWizard(former, action, stored),
    stored,
    (data) => openWizard(data, !plan, convertToValidDateFormat()),
  );
  const [menu, setMenu] = useState<{ readonly anchor: unknown; readonly index: number }>();

  const shownIds = [stored.timeMapIds, stored.inheritedTimeMapIds, stored.defaultTimeMap].find(
    (ids) => ids?.length,
  );
  const selectedTimeMaps =
    shownIds?.flatMap((id) => timeMaps.find((timeMap) => timeMap.id === id) ?? []) ?? [];
  const data: RecurringComponentData = {
    ...getFinalRecurringPatternObject(state),
    timeMapIds: selectedTimeMaps.map(({ id }) => id),
    timeMapOperation: task?.zentConfig?.timeMapOperation,
  };
  const isFinished = state.activeStep === WIZARD_STEPS.BEST_TIMES;

  function finish() {
    const { id = null, start = null, end = null } = plan ?? {};
    dispatch(setPlan(taskId ?? '', id, PlanActionType.HAS_RECURRING_PLAN, start, end, data));
    onClose();
  }

  return {
    task,
    state,
    send,
    data,
    selectedTimeMaps,
    areTimeMapsInherited: shownIds !== undefined && shownIds !== stored.timeMapIds,
    isFinished,
    message: state.validationMessages[0]?.text ?? '',
    handleNext: () => (isFinished ? finish() : send({ type: 'next' })),

    // For a form with fields and anchored menus of its own. The phone's has popups and sheets instead.
    menu,
    openMenu: (anchor: unknown, index: number) => setMenu({ anchor, index }),
    closeMenu: () => setMenu(undefined),
    selectText: ({ target }: { readonly target: { select(): void } }) => target.select(),
    preventDefault: (event: { preventDefault(): void }) => event.preventDefault(),
  };
}

export type Recurring = ReturnType<typeof useRecurring>;
