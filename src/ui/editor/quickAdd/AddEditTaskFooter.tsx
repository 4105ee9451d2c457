import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { openPopUp } from '@/core/popups/operations';
import { getBudgetsData, getFirestoreDataByCollection, getSelectedByIds } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { NodeMenuType } from '@/core/vocabulary';
import { deletePlan, dueDateOnChange } from '@/operations/plans';
import { TaskShortNoteChip } from '@/ui/editor/chips/TaskShortNoteChip';
import { IconButton, ZtDueDateChip } from '@/ui/kit/chips';
import {
  BudgetIcon,
  EditIcon,
  HorizontalDotsIcon,
  SendIcon,
  TagIcon,
  VerticalDotsIcon,
} from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

const size = { width: 26, height: 26 };

interface AddEditTaskFooterProps {
  readonly taskId: string | null;
  readonly task: Task | undefined;
  readonly isEditMode: boolean;
  readonly isDisabled: boolean;
  readonly onSave: () => void;
  readonly onMoreDetails: () => void;
  readonly onEdit: () => void;
}

/** On the left the settings that have no chip, on the right the popup's own commands. */
export function AddEditTaskFooter({
  taskId,
  task,
  isEditMode,
  isDisabled,
  onSave,
  onMoreDetails,
  onEdit,
}: AddEditTaskFooterProps) {
  const dispatch = useDispatch<AppDispatch>();
  const highlight = useTheme().palette.primaryShade7.main;
  const zones = useSelector(getBudgetsData);
  const zone = zones[task?.zentConfig?.budgetZoneId ?? ''];
  const tags = useSelector((state: RootState) =>
    getSelectedByIds(task?.tagIds, getFirestoreDataByCollection(state, 'tags')),
  );
  const button = { ...size, disabled: isDisabled };

  function openPicker(kind: 'tag' | 'zone') {
    dispatch(openPopUp('TAG_TIME_MAP_BUDGET', { taskId, isTag: kind === 'tag', isBudget: kind === 'zone' }));
  }
  function openMenu() {
    dispatch(openPopUp('NODE_MENU', { taskId, type: NodeMenuType.SINGLE_TREE, isEditMode: true }));
  }

  return (
    <View style={styles.footer}>
      <View style={styles.group}>
        <IconButton
          {...button}
          label="Zone"
          isHidden={isObjectEmpty(zones)}
          icon={<BudgetIcon color={zone && (zone.color?.fg || highlight)} />}
          onPress={() => openPicker('zone')}
        />
        <IconButton
          {...button}
          label="Tags"
          icon={<TagIcon color={tags.length > 0 ? highlight : undefined} />}
          onPress={() => openPicker('tag')}
        />
        <ZtDueDateChip
          {...size}
          useIcon
          dueDate={task?.zentConfig?.dueDate}
          disableOnPress={isDisabled}
          onChange={(date) => dispatch(dueDateOnChange(taskId, date))}
          onRemove={() => taskId && dispatch(deletePlan(null, taskId, true))}
        />
        <TaskShortNoteChip {...size} useIcon taskId={taskId} shortNote={task?.shortNote} />
      </View>
      {isEditMode ? (
        <View style={styles.group}>
          <IconButton {...button} label="Edit task" icon={<EditIcon />} onPress={onEdit} />
          <IconButton {...button} label="Task menu" icon={<VerticalDotsIcon />} onPress={openMenu} />
        </View>
      ) : (
        <View style={styles.group}>
          <IconButton
            {...button}
            label="More details"
            icon={<HorizontalDotsIcon />}
            onPress={onMoreDetails}
          />
          <IconButton {...button} label="Save task" icon={<SendIcon />} isDim={isDisabled} onPress={onSave} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: 16,
    padding: 16,
  },
  group: { flexDirection: 'row', alignItems: 'center', gap: 20 },
});
