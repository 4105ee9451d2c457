import { StyleSheet, View } from 'react-native';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import type { Plan, Task } from '@/core/documents';
import { getDetailedSnippetDuration, getDetailedSnippetDurationInherited } from '@/core/getters/taskDetail';
import { getParentPlan, getPlanFromMapToNodeId, getPlansMapToNodeId } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { DetailSnippetProps, RootState } from '@/core/store/state';
import { getIconShapeAndColor } from '@/model/recurrence/statusIcon';
import { deletePlan, updateDuration } from '@/operations/plans';
import { toggleDontSchedule } from '@/operations/tasks';
import { DurationChip, PlanChip, PlanStatusIcon } from '@/ui/kit/chips';
import { OnHoldIcon } from '@/ui/kit/icons';

interface PlanRowsProps {
  readonly task: Task;
  readonly detail: DetailSnippetProps;
  readonly hidesInherited?: boolean;
}

/** A line for each of a task's own plans, or else one for the plan that it inherits. */
export function PlanRows({ task, detail, hidesInherited }: PlanRowsProps) {
  const ownPlans = useSelector(
    (state: RootState) => Object.values(getPlanFromMapToNodeId(getPlansMapToNodeId(state), task.id)),
    shallowEqual,
  );
  const parentPlan = useSelector((state: RootState) => getParentPlan(task, state.firestore.data.plans));
  const isInherited = ownPlans.length === 0;
  return (isInherited && parentPlan && !hidesInherited ? [parentPlan] : ownPlans).map((plan) => (
    <PlanSnippetRow key={plan.id} task={task} plan={plan} detail={detail} isInherited={isInherited} />
  ));
}

interface PlanSnippetRowProps {
  readonly task: Task;
  readonly plan: Plan;
  readonly detail: DetailSnippetProps;
  readonly isInherited: boolean;
}

/** The plan's period, its duration and what the scheduler made of it. */
function PlanSnippetRow({ task, plan, detail, isInherited }: PlanSnippetRowProps) {
  const { id: taskId } = task;
  const { id: planId } = plan;
  const dispatch = useDispatch<AppDispatch>();
  return (
    <View style={[styles.row, isInherited && styles.dim]}>
      <PlanChip
        taskId={taskId}
        plan={plan}
        isInherited={isInherited}
        marginRight={8}
        onRemove={() => dispatch(isInherited ? toggleDontSchedule(taskId) : deletePlan(planId, taskId))}
      />
      <DurationChip
        taskId={taskId}
        planId={planId}
        taskDuration={getDetailedSnippetDuration(detail, planId)}
        isDim={getDetailedSnippetDurationInherited(detail, planId)}
        marginRight={24}
        onRemove={() => dispatch(updateDuration(taskId, planId, null))}
      />
      {task.zentConfig?.onHold && (
        <View style={styles.onHold}>
          <OnHoldIcon />
        </View>
      )}
      <PlanStatusIcon taskId={taskId} planId={planId} iconShapeAndColor={getIconShapeAndColor(task, plan)} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', rowGap: 8, marginBottom: 8 },
  dim: { opacity: 0.5 },
  onHold: { marginRight: 10 },
});
