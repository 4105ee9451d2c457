/*
 * Lays out the settings of one task from two sources: the task itself and the detail computed for
 * it, which also says whether a value is inherited. Nothing is kept in local state. A control
 * dispatches an operation or opens a popup, and the new value comes back through the props.
 * Sections without content, such as dependencies or a capture source, vanish together with their
 * dividers.
 */
import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import type { Task } from '@/core/documents';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { deletePlan, dueDateOnChange } from '@/operations/plans';
import { toggleTimeMapOperation, updateTaskTimeBlocked } from '@/operations/tasks';
import { captureSources } from '@/ui/editor/chips/CaptureSourceChip';
import { ExcludedFromPlanChip } from '@/ui/editor/chips/ExcludedFromPlanChip';
import { TaskShortNoteChip } from '@/ui/editor/chips/TaskShortNoteChip';
import { useLabels } from '@/ui/editor/useLabels';
import {
  MARGIN_BOTTOM,
  MARGIN_LEFT,
  MARGIN_RIGHT,
  TagTimeMapBudgetChipList,
  TimeBlockedChip,
  ZtDueDateChip,
} from '@/ui/kit/chips';
import { PlusIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useOpenLink } from '@/ui/kit/openLink';
import { PlanRows } from '@/ui/lists/header/PlanRows';
import { BreadCrumbChip } from '@/ui/shared/BreadCrumbChip';
import { OptionRow } from '@/ui/shared/OptionRow';
import { PriorityChip, usePriorityLevels } from '@/ui/shared/PriorityChip';
import { AddEditTaskDetailsMoreOptions } from './AddEditTaskDetailsMoreOptions';
import { DependencyRow } from './DependencyRow';

/**
 * One element serves several places below. That works because React elements are immutable
 * descriptions and this one depends on no props.
 */
const divider = <HorizontalDivider marginTop={8} marginBottom={MARGIN_BOTTOM} />;

/** All that the details sheet shows below the name. Each control writes at once. */
export function TaskSettings({ task, detail }: { readonly task: Task; readonly detail: DetailSnippetProps }) {
  const { id: taskId } = task;
  const { dependencies, timeMapIds, dueDate } = detail;
  const dispatch = useDispatch<AppDispatch>();
  // The chips further down take their items from here, while the inherited flags are still read
  // from the detail.
  const { tags, timeMaps, zones, hasZone } = useLabels(detail);
  // The level decides just whether a divider stands above the priority chip. The chip itself is
  // rendered either way.
  const { level } = usePriorityLevels(task);
  // A missing flag counts as not excluded. When it is set, the chip that says so appears and the
  // plan rows are told to hide inherited plans.
  const isExcluded = Boolean(detail.dontSchedule?.value);
  // The operation has to come from the same place as the time map ids: inherited ids go with the
  // inherited configs, own ids with the task's own. Mixing them would show, and toggle, an
  // operation that belongs to another list. If the chosen config is absent, the empty object
  // leaves the operation undefined.
  const { timeMapOperation } = (timeMapIds?.inherited ? task.inheritedConfigs : task.zentConfig) ?? {};
  // Shared by the three chip lists at the bottom, which differ in the kind flag and the items.
  const labels = { taskId, marginBottom: 8 };
  const addPlan = () => dispatch(openPopUp('PLAN', { taskId }));
  // The dependencies are tested with a ternary, as a bare length of 0 would be rendered as text
  // outside a Text element, which React Native rejects. The key joins the type with both ids, so
  // one item may appear once for each type: "AFTER a undefined" and "BEFORE a undefined" stay
  // apart.
  return (
    <>
      <View style={styles.texts}>
        <BreadCrumbChip task={task} />
        <TaskShortNoteChip taskId={taskId} shortNote={task.shortNote} allowEmptyChip />
      </View>
      {dependencies?.length ? (
        <>
          <HorizontalDivider />
          {dependencies.map((dependency) => (
            <DependencyRow
              key={`${dependency.type} ${dependency.task?.id} ${dependency.event?.id}`}
              taskId={taskId}
              dependency={dependency}
            />
          ))}
          {divider}
        </>
      ) : null}
      <CaptureSourceLink task={task} />
      <View style={styles.settings}>
        {isExcluded && <ExcludedFromPlanChip taskId={taskId} marginBottom={8} />}
        <PlanRows task={task} detail={detail} hidesInherited={isExcluded} />
        <TimeBlockedChip
          {...detail.timeBlocked}
          marginBottom={MARGIN_BOTTOM}
          onChoose={(isBlocked) => dispatch(updateTaskTimeBlocked(taskId, isBlocked))}
        />
        <ZtDueDateChip
          dueDate={dueDate?.value}
          isInherited={dueDate?.inherited}
          marginBottom={8}
          onChange={(date) => dispatch(dueDateOnChange(taskId, date))}
          onRemove={() => dispatch(deletePlan(null, taskId, true))}
        />
      </View>
      <AddEditTaskDetailsMoreOptions taskId={taskId} detail={detail} />
      <View style={styles.addPlan}>
        <OptionRow text="Add plan" left={<PlusIcon />} onPress={addPlan} />
      </View>
      {level && divider}
      <View style={styles.settings}>
        <PriorityChip task={task} isDim={detail.priorityLevel?.inherited} marginBottom={8} />
      </View>
      {divider}
      <View style={styles.settings}>
        <TagTimeMapBudgetChipList
          {...labels}
          isTimeMap
          items={timeMaps}
          inherited={timeMapIds?.inherited}
          timeMapOperation={timeMapOperation}
          onToggleOperation={() => dispatch(toggleTimeMapOperation(taskId, timeMapOperation))}
        />
      </View>
      {divider}
      <View style={styles.settings}>
        {hasZone && (
          <TagTimeMapBudgetChipList
            {...labels}
            isBudget
            items={zones}
            hideAddMore
            inherited={detail.budgetZoneId?.inherited}
          />
        )}
        <TagTimeMapBudgetChipList {...labels} isTag items={tags} />
      </View>
    </>
  );
}

/** Leads back to the item that the task was captured from. */
function CaptureSourceLink({ task: { captureType, hyperlink } }: { readonly task: Task }) {
  // The hook has to run before the early return, because React needs the same hooks in each render
  // even if the task gains or loses its source.
  const openLink = useOpenLink();
  // A task without a capture type, or with one that has no entry in the table, yields nothing
  // here, and then the dividers are left out as well.
  const source = captureType && captureSources[captureType];
  if (!source) return null;
  return (
    <>
      <HorizontalDivider />
      <OptionRow
        text={`${source.name} provided link`}
        left={source.icon}
        onPress={() => openLink(hyperlink)}
      />
      <HorizontalDivider marginBottom={MARGIN_BOTTOM} />
    </>
  );
}

const styles = StyleSheet.create({
  // These chips have no frame, so their texts line up with the name.
  texts: { marginLeft: MARGIN_LEFT - 12, marginRight: MARGIN_RIGHT - 12, marginBottom: MARGIN_BOTTOM },
  settings: { marginLeft: MARGIN_LEFT, marginRight: MARGIN_RIGHT },
  addPlan: { marginLeft: -8 },
});
