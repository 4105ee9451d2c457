import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { getColor } from '@/core/colors';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp, openPopUp } from '@/core/popups/operations';
import { getPopUpTaskId } from '@/core/selectors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import { ColorPickerItemType } from '@/core/vocabulary';
import { markComplete, updateTaskWithSubTree } from '@/operations/tasks';
import { AddEditTaskName } from '@/ui/editor/name/AddEditTaskName';
import { useAddEditTaskName } from '@/ui/editor/name/useAddEditTaskName';
import { useShownTask } from '@/ui/editor/useShownTask';
import { unloadTaskDetails, useTaskDetailsLoader } from '@/ui/editor/useTaskDetailsLoader';
import { Chip, IconButton } from '@/ui/kit/chips';
import { ColorIcon, SendIcon } from '@/ui/kit/icons';
import { StatusBar } from '@/ui/kit/StatusBar';
import { useTheme } from '@/ui/kit/theme';
import { getContrast } from '@/ui/kit/theme/getContrast';
import { CheckBox } from '@/ui/kit/touchables';
import { useEvent } from '@/ui/kit/useEvent';
import { usePageGuard } from '@/ui/kit/usePageGuard';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { TaskSettings } from './TaskSettings';

/** Milliseconds without a key after which the name is written down. */
const TYPING_PAUSE = 300;

/** Every setting of one task. A draft stays in the trash until the sheet closes. */
export const AddEditTaskDetailsPopUp = whileOpen('ADD_EDIT_TASK_DETAILS', AddEditTaskDetailsPopUpContent);

/** Quick add below, or a sheet that has been opened since, still needs what is loaded. */
const unloadUnlessShown =
  (taskId: string): Operation =>
  (dispatch, getState) => {
    const isShown = (['ADD_EDIT_TASK_DETAILS', 'QUICK_ADD_TASK'] as const).some((key) =>
      getPopUpTaskId(getState(), key),
    );
    if (!isShown) dispatch(unloadTaskDetails(taskId));
  };

function useDetailsSheet(taskId: string | null, isEditMode: boolean) {
  const dispatch = useDispatch<AppDispatch>();
  const { stored, shown: task } = useShownTask(taskId);
  const detail = useTaskDetailsLoader(taskId);

  const close = () => dispatch(closePopUp('ADD_EDIT_TASK_DETAILS'));
  const isSaved = useRef(false);
  const name = useAddEditTaskName({
    taskId,
    isEditMode,
    onSaveCallback(hasPassed) {
      isSaved.current = hasPassed;
      if (hasPassed) close();
    },
  });
  // However the sheet goes, also through a link that closes all popups, what was typed is saved.
  const leave = useEvent(() => {
    // The sheet can go before its field is drawn, and a draft must still leave the trash.
    name.onTaskNameChange(name.getPendingTaskName() ?? task?.name ?? '');
    const isUnchanged = isEditMode && name.getPendingTaskName() === task?.name;
    if (!isSaved.current && !isUnchanged) name.onTaskNameSave();
    if (taskId) dispatch(unloadUnlessShown(taskId));
  });
  useEffect(() => () => leave(), []);

  // A page that is loaded anew closes no sheet, and neither does an app that the phone ends.
  const keepName = useEvent(() => {
    pause.current = undefined;
    const typed = name.getPendingTaskName();
    if (stored && typed) dispatch(updateTaskWithSubTree(stored.id, { name: typed }));
  });
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);
  // A draft that is left in the trash is as good as lost.
  usePageGuard(() => pause.current !== undefined || (!isEditMode && Boolean(name.getPendingTaskName())));
  const changeName = (text: string) => {
    name.onTaskNameChange(text);
    clearTimeout(pause.current);
    pause.current = undefined;
    // The field also hands over the stored name, and what others make of it.
    if (text !== stored?.name) pause.current = setTimeout(keepName, TYPING_PAUSE);
  };
  return { task, detail, changeName, saveName: name.onTaskNameSave, close };
}

function AddEditTaskDetailsPopUpContent({
  taskId = null,
  isEditMode,
}: PopUpArguments['ADD_EDIT_TASK_DETAILS']) {
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const { task, detail, changeName, saveName, close } = useDetailsSheet(taskId, Boolean(isEditMode));
  const color = getColor(task);
  const contrast = color ? getContrast(color) : undefined;
  const isCompleted = Boolean(task?.zentConfig?.completed);
  const pickColor = () =>
    dispatch(openPopUp('COLOR_PICKER', { itemId: taskId, type: ColorPickerItemType.TASK }));
  return (
    <Sheet label="Task details" onClose={close} isFullHeight>
      {color ? (
        <StatusBar
          backgroundColor={color}
          barStyle={contrast === 'white' ? 'light-content' : 'dark-content'}
        />
      ) : null}
      <PopUpHeader
        onClose={close}
        backgroundColor={color}
        contrastColor={contrast}
        centerComponent={
          <Chip
            text={color ? 'Change color' : 'Add color'}
            leftIcon={<ColorIcon color={contrast} />}
            containerStyle={styles.colorChip}
            textStyle={[typography.normal13px, { color: contrast ?? palette.neutralShare1.main }]}
            onPress={pickColor}
          />
        }
        rightComponent={
          <IconButton
            label="Save task"
            icon={<SendIcon color={color && 'white'} />}
            width={32}
            height={32}
            isHidden={Boolean(isEditMode)}
            onPress={saveName}
          />
        }
      />
      <ScrollView keyboardShouldPersistTaps="always" contentContainerStyle={styles.body}>
        <View style={styles.nameLine}>
          <CheckBox
            label="Completed"
            checked={isCompleted}
            width={24}
            height={24}
            hitSlopValue={25}
            onPress={() => taskId && dispatch(markComplete([taskId], !isCompleted))}
          />
          <View style={styles.name}>
            <AddEditTaskName name={task?.name} onChangeText={changeName} />
          </View>
        </View>
        {task && <TaskSettings task={task} detail={detail} />}
      </ScrollView>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  colorChip: { minHeight: 34, paddingHorizontal: 12, borderRadius: 5 },
  body: { paddingBottom: 24 },
  nameLine: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    paddingLeft: 12,
    paddingRight: 24,
    paddingVertical: 16,
  },
  name: { flex: 1 },
});
