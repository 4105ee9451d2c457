import { shallowEqual, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { getDetailedSnippetDuration, getDetailedSnippetDurationInherited } from '@/core/getters/taskDetail';
import { getParentPlan, getPlanFromMapToNodeId, getPlansMapToNodeId } from '@/core/selectors';
import type { DetailSnippetProps, RootState } from '@/core/store/state';
import { getIconShapeAndColor } from '@/model/recurrence/statusIcon';
import { PlanSnippetRow } from '@/ui/kit/chips';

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
    <PlanSnippetRow
      key={plan.id}
      taskId={task.id}
      plan={plan}
      isInherited={isInherited}
      duration={getDetailedSnippetDuration(detail, plan.id)}
      isDurationInherited={getDetailedSnippetDurationInherited(detail, plan.id)}
      hasOnHoldIcon={task.zentConfig?.onHold}
      iconShapeAndColor={getIconShapeAndColor(task, plan)}
      marginLeft={0}
      marginRight={0}
      marginBottom={8}
    />
  ));
}
