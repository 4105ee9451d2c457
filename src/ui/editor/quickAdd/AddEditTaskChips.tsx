import { StyleSheet, View } from 'react-native';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import {
  getDetailedSnippetDontScheduleValue,
  getDetailedSnippetDuration,
  getDetailedSnippetDurationInherited,
  getDetailedSnippetTimeMapIds,
  getDetailedSnippetTimeMapIdsInherited,
} from '@/core/getters/taskDetail';
import {
  getFirestoreDataByCollection,
  getParentPlan,
  getPlanFromMapToNodeId,
  getPlansMapToNodeId,
  getSelectedByIds,
} from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { deletePlan, updateDuration } from '@/operations/plans';
import { toggleDontSchedule } from '@/operations/tasks';
import { CaptureSourceChip } from '@/ui/editor/chips/CaptureSourceChip';
import { ExcludedFromPlanChip } from '@/ui/editor/chips/ExcludedFromPlanChip';
import { ChipRow, DurationChip, PlanChip, TagTimeMapBudgetChip } from '@/ui/kit/chips';
import { PriorityChip } from '@/ui/shared/PriorityChip';
import { QuickAddBreadCrumbChip } from './QuickAddBreadCrumbChip';

const CHIP_GAP = 10;

interface AddEditTaskChipsProps {
  /** No value until the draft has arrived. */
  readonly task: Task | undefined;
  readonly detail: DetailSnippetProps;
  readonly isDisabled: boolean;
}

/** The task's settings. Each chip writes to the task at once, also while that is a draft. */
export function AddEditTaskChips({ task, detail, isDisabled }: AddEditTaskChipsProps) {
  const taskId = task?.id ?? '';
  const dispatch = useDispatch<AppDispatch>();
  const ownPlans = useSelector(
    (state: RootState) => Object.values(getPlanFromMapToNodeId(getPlansMapToNodeId(state), taskId)),
    shallowEqual,
  );
  const parentPlan = useSelector((state: RootState) =>
    getParentPlan(task, getFirestoreDataByCollection(state, 'plans')),
  );
  const timeMaps = useSelector((state: RootState) =>
    getSelectedByIds(getDetailedSnippetTimeMapIds(detail), getFirestoreDataByCollection(state, 'timemaps')),
  );

  const disableOnPress = isDisabled || !task;
  const placed = { disableOnPress, marginLeft: CHIP_GAP };
  const breadcrumb = <QuickAddBreadCrumbChip task={task} disableOnPress={disableOnPress} />;
  if (getDetailedSnippetDontScheduleValue(detail)) {
    return (
      <View style={styles.excluded}>
        {breadcrumb}
        <ExcludedFromPlanChip taskId={taskId} disableOnPress={disableOnPress} />
      </View>
    );
  }

  const isInherited = ownPlans.length === 0;
  return (
    <ChipRow>
      {breadcrumb}
      <CaptureSourceChip {...placed} captureType={task?.captureType} hyperlink={task?.hyperlink} />
      {(isInherited ? [parentPlan] : ownPlans).map((plan, place) => (
        <PlanChip
          // The first plan is given where "No plan" had the focus.
          key={place === 0 ? 'first' : plan?.id}
          {...placed}
          taskId={taskId}
          plan={plan}
          isInherited={isInherited}
          isDim={isInherited && plan !== undefined}
          onRemove={() => dispatch(isInherited ? toggleDontSchedule(taskId) : deletePlan(plan?.id, taskId))}
        />
      ))}
      <DurationChip
        {...placed}
        allowEmptyChip
        taskId={taskId}
        taskDuration={getDetailedSnippetDuration(detail, taskId)}
        isDim={getDetailedSnippetDurationInherited(detail, taskId)}
        onRemove={() => dispatch(updateDuration(taskId, null, null))}
      />
      <PriorityChip task={task} isDim={detail.priorityLevel?.inherited} marginLeft={CHIP_GAP} />
      {(timeMaps.length > 0 ? timeMaps : [undefined]).map((timeMap) => (
        <TagTimeMapBudgetChip
          key={timeMap?.id ?? 'none'}
          {...placed}
          isTimeMap
          item={timeMap}
          taskId={taskId}
          isDim={timeMap && getDetailedSnippetTimeMapIdsInherited(detail)}
        />
      ))}
    </ChipRow>
  );
}

const styles = StyleSheet.create({
  excluded: { flexDirection: 'row', flexWrap: 'wrap', gap: CHIP_GAP, paddingHorizontal: 16 },
});
