import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getPopUpIsEditMode, getPopUpIsOpen, getPopUpTaskId, isAllDataLoaded } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { setPopupContentHeight } from '@/core/uiState/mobile';
import { AddEditTaskName } from '@/ui/editor/name/AddEditTaskName';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';
import { TypedText } from '@/ui/shell/popups/typedText';
import { AddEditTaskChips } from './AddEditTaskChips';
import { AddEditTaskFooter } from './AddEditTaskFooter';
import { useDraftSettings } from './useDraftSettings';
import { useQuickAdd } from './useQuickAdd';

const QUICK_ADD_TASK = 'QUICK_ADD_TASK';

/** Adds a task from one typed line, or shows an existing one in short. */
export function AddEditTaskPopUp() {
  const isOpen = useSelector((state: RootState) => getPopUpIsOpen(state, QUICK_ADD_TASK));
  return isOpen ? <Openings /> : null;
}

/** A share may open the popup while it is open. Only the arrival of a draft continues an opening. */
function Openings() {
  const taskId = useSelector((state: RootState) => getPopUpTaskId(state, QUICK_ADD_TASK));
  const isEditMode = useSelector((state: RootState) => Boolean(getPopUpIsEditMode(state, QUICK_ADD_TASK)));
  const [opening, setOpening] = useState({ number: 0, taskId });
  if (opening.taskId !== taskId) {
    const isDraft = taskId !== null && !isEditMode;
    setOpening({ number: opening.number + (isDraft ? 0 : 1), taskId });
  }
  return <AddEditTaskPopUpContent key={opening.number} taskId={taskId} isEditMode={isEditMode} />;
}

interface ContentProps {
  readonly taskId: string | null;
  readonly isEditMode: boolean;
}

function AddEditTaskPopUpContent({ taskId, isEditMode }: ContentProps) {
  const dispatch = useDispatch<AppDispatch>();
  const isDisabled = !useSelector(isAllDataLoaded) || !taskId;
  const { task, detail, storedName, name, cancel, hasTyped, moreDetails, edit } = useQuickAdd(
    taskId,
    isEditMode,
  );
  const settings = useDraftSettings(task);

  return (
    <PopUpModal
      isOpen
      aria-label={isEditMode ? 'Edit task' : 'New task'}
      size="wide"
      centerContent={false}
      borderTopLeftRadius={12}
      borderTopRightRadius={12}
      onClose={cancel}
      onTouchBackdrop={cancel}
    >
      <TypedText exists={hasTyped} />
      <View
        style={styles.content}
        onLayout={({ nativeEvent }) => dispatch(setPopupContentHeight(nativeEvent.layout.height))}
      >
        <ScrollView keyboardShouldPersistTaps="always">
          <View style={styles.name}>
            <AddEditTaskName
              name={storedName}
              isEditMode={isEditMode}
              autoFocus
              useNLP
              settings={settings}
              onPress={edit}
              onChangeText={name.onTaskNameChange}
              onEnter={name.onTaskNameSave}
              onHighlightsChange={name.onTaskNameHighlightChange}
            />
          </View>
          <AddEditTaskChips task={task} detail={detail} isDisabled={isDisabled} />
          <AddEditTaskFooter
            taskId={taskId}
            task={task}
            isEditMode={isEditMode}
            isDisabled={isDisabled}
            onSave={name.onTaskNameSave}
            onMoreDetails={moreDetails}
            onEdit={edit}
          />
        </ScrollView>
      </View>
    </PopUpModal>
  );
}

const styles = StyleSheet.create({
  content: { flexShrink: 1 },
  name: { paddingHorizontal: 16, paddingTop: 20, paddingBottom: 16 },
});
