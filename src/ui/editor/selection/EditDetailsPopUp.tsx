import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import type { Task } from '@/core/documents';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { AppDispatch } from '@/core/store/operation';
import type { DetailSnippetProps, RootState } from '@/core/store/state';
import { updateSelectedData } from '@/core/uiState/actions';
import { isWriteRefused } from '@/data/persistence/journal';
import { ServiceMessages } from '@/model/changes/messages';
import { reportRefusal } from '@/operations/commands';
import { updateDuration } from '@/operations/plans';
import { batchUpdateSelectedItems, getDetailSnippetDataInMultiSelect } from '@/operations/selection';
import {
  closeTaskDetail,
  deleteTasks,
  toggleTimeMapOperation,
  updateTaskTimeBlocked,
} from '@/operations/tasks';
import { find } from '@/queries/tasks';
import { useLabels } from '@/ui/editor/useLabels';
import { whenTaskHasArrived } from '@/ui/editor/whenTaskHasArrived';
import {
  DurationChip,
  TagTimeMapBudgetChip,
  TagTimeMapBudgetChipList,
  TimeBlockedChip,
} from '@/ui/kit/chips';
import { HorizontalDivider, LoadingView } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { useEvent } from '@/ui/kit/useEvent';
import { useTaskDetail } from '@/ui/lists/useTaskDetail';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';

/** Edits all selected tasks through one that stands for them. */
export const EditDetailsPopUp = whileOpen('EDIT_DETAILS', EditDetailsPopUpContent);

/** The task that stands for the selection lives as long as the popup, however that is closed. */
function useEditDetailsPopUp() {
  const dispatch = useDispatch<AppDispatch>();
  const store = useStore<RootState>();
  const [modelId, setModelId] = useState<string>();
  const model = useSelector((state: RootState) => find(modelId, state));
  const isApplied = useRef(false);
  const isOver = useRef(false);
  useEffect(() => {
    isOver.current = false;
    const id = dispatch(getDetailSnippetDataInMultiSelect());
    setModelId(id);
    return () => {
      isOver.current = true;
      if (!isApplied.current) whenTaskHasArrived(store, id, () => dispatch(deleteTasks([id])));
      dispatch(closeTaskDetail(id));
      dispatch(updateSelectedData([]));
      ShareCodeValues.taskIdOfFakeTaskInMultiSelect = null;
    };
  }, [dispatch, store]);

  const onClose = () => dispatch(closePopUp('EDIT_DETAILS'));
  const hadModel = useRef(false);
  /** A full device keeps no such task, which its write has told, and another device may clear it away. */
  const onMissing = useEvent(async (id: string) => {
    const isRefused = await dispatch(isWriteRefused(`tasks/${id}`));
    if (isOver.current || isApplied.current || find(id, store.getState())) return;
    if (!isRefused && !hadModel.current) return;
    if (!isRefused) dispatch(reportRefusal(ServiceMessages.errorItemIsGone));
    onClose();
  });
  const hasModel = model !== undefined;
  useEffect(() => {
    if (hasModel) hadModel.current = true;
    else if (modelId) void onMissing(modelId);
  }, [hasModel, modelId]);

  const onApply = () => {
    isApplied.current = dispatch(batchUpdateSelectedItems(modelId));
    onClose();
  };
  return { model, onClose, onApply };
}

function EditDetailsPopUpContent({ taskIds }: PopUpArguments['EDIT_DETAILS']) {
  const { model, onClose, onApply } = useEditDetailsPopUp();
  const detail = useTaskDetail(model?.id, true);
  const title = `${taskIds.length} tasks selected`;
  return (
    <Sheet label={title} onClose={onClose} isFullHeight>
      <PopUpHeader centerComponent={<View />} isSaveDisabled={!model} onClose={onClose} onSave={onApply} />
      {model ? <SharedSettings title={title} model={model} detail={detail} /> : <LoadingView isLoading />}
    </Sheet>
  );
}

interface SharedSettingsProps {
  readonly title: string;
  readonly model: Task;
  readonly detail: DetailSnippetProps;
}

/** A setting is a chip once it has a value, and until then an icon in the footer. */
function SharedSettings({ title, model, detail }: SharedSettingsProps) {
  const { id: taskId } = model;
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const { tags, timeMaps, zones } = useLabels(detail);
  const duration = detail.duration?.[taskId];
  const hasDuration = typeof duration?.remainingTime === 'number';
  const [hasTag, hasTimeMap, hasBudget] = [tags.length > 0, timeMaps.length > 0, zones.length > 0];
  const isInherited = detail.timeMapIds?.inherited;
  const { timeMapOperation } = (isInherited ? model.inheritedConfigs : model.zentConfig) ?? {};
  const chips = { taskId, allowEmptyChip: false, marginBottom: 8 };
  const setTimeBlocked = (isBlocked: boolean | null) => dispatch(updateTaskTimeBlocked(taskId, isBlocked));
  const divider = <HorizontalDivider marginTop={8} marginBottom={16} />;
  return (
    <>
      <ScrollView contentContainerStyle={styles.body}>
        <Text
          role="heading"
          style={[typography.normal18px, styles.title, { color: palette.neutralShare1.main }]}
        >
          {title}
        </Text>
        <TagTimeMapBudgetChipList
          {...chips}
          isTimeMap
          items={timeMaps}
          hideAddMore
          inherited={isInherited}
          timeMapOperation={timeMapOperation}
          onToggleOperation={() => dispatch(toggleTimeMapOperation(taskId, timeMapOperation))}
        />
        {hasTimeMap && divider}
        <TagTimeMapBudgetChipList
          {...chips}
          isBudget
          items={zones}
          hideAddMore
          inherited={detail.budgetZoneId?.inherited}
        />
        <TagTimeMapBudgetChipList {...chips} isTag items={tags} />
        {(hasTag || hasBudget) && divider}
        <DurationChip
          {...chips}
          taskDuration={duration?.remainingTime}
          isDim={duration?.inherited}
          onRemove={() => dispatch(updateDuration(taskId, null, null))}
        />
        {hasDuration && divider}
        <TimeBlockedChip {...detail.timeBlocked} hidden={!detail.timeBlocked} onChoose={setTimeBlocked} />
      </ScrollView>
      <View style={[styles.footer, { backgroundColor: palette.neutralShare10.main }]}>
        <TimeBlockedChip useIcon hidden={Boolean(detail.timeBlocked)} onChoose={setTimeBlocked} />
        <TagTimeMapBudgetChip taskId={taskId} useIcon isBudget isHidden={hasBudget} />
        <TagTimeMapBudgetChip taskId={taskId} useIcon isTimeMap isHidden={hasTimeMap} />
        <TagTimeMapBudgetChip taskId={taskId} useIcon isTag isHidden={hasTag} />
        {!hasDuration && <DurationChip taskId={taskId} useIcon allowEmptyChip />}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  body: { paddingHorizontal: 24, paddingBottom: 24 },
  title: { marginVertical: 20 },
  footer: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-evenly',
    overflow: 'hidden',
  },
});
