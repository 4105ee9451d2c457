import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { getNodeMenuValue, getTagTimeMapBudgetPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import { getBudgetsData } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { isObjectEmpty } from '@/core/utils';
import { NodeMenuType, PopUpKey } from '@/core/vocabulary';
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
  const button = { ...size, disabled: isDisabled };

  function openPicker(kind: 'tag' | 'zone') {
    const value = getTagTimeMapBudgetPopupValue(
      null,
      true,
      taskId,
      kind === 'tag',
      false,
      kind === 'zone',
      false,
    );
    dispatch(togglePopUp(PopUpKey.TAG_TIME_MAP_BUDGET, value));
  }
  function openMenu() {
    const { SINGLE_TREE } = NodeMenuType;
    const value = getNodeMenuValue(
      null,
      taskId,
      null,
      SINGLE_TREE,
      null,
      null,
      null,
      null,
      null,
      false,
      true,
      true,
    );
    dispatch(togglePopUp(PopUpKey.NODE_MENU, value));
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
          icon={<TagIcon color={task?.tagIds?.length ? highlight : undefined} />}
          onPress={() => openPicker('tag')}
        />
        <ZtDueDateChip
          {...size}
          useIcon
          taskId={taskId ?? undefined}
          dueDate={task?.zentConfig?.dueDate}
          disableOnPress={isDisabled}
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
  footer: { flexDirection: 'row', justifyContent: 'space-between', padding: 16 },
  group: { flexDirection: 'row', alignItems: 'center', gap: 20 },
});
