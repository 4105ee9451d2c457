import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { getTaskNotePopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { PopUpEntry } from '@/core/store/state';
import { PopUpKey } from '@/core/vocabulary';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { IconButton } from '@/ui/kit/chips';
import { EditIcon } from '@/ui/kit/icons';
import { LoadingView } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { NoteView } from '@/ui/shared/note/NoteView';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { useEditorCode, usePreloadedEditor } from './editorCode';
import { noLink } from './InsertLinkPopUp';
import { NoteEditMode } from './NoteEditMode';
import { useTaskNote } from './useTaskNote';

function TaskNotePopUpContent({ taskId }: PopUpEntry) {
  const dispatch = useDispatch<AppDispatch>();
  const { palette, typography } = useTheme();
  const { note, draft, isLoading, edit, cancel, save } = useTaskNote(taskId ?? null);
  const { Editor, hasFailed } = useEditorCode();
  const [linkFields, setLinkFields] = useState(noLink);
  const onClose = () => dispatch(togglePopUp(PopUpKey.TASK_NOTE, getTaskNotePopupValue(false, null)));

  const editButton = (
    <IconButton
      label="Edit note"
      icon={<EditIcon />}
      width={32}
      height={32}
      isHidden={isLoading || hasFailed}
      onPress={edit}
    />
  );
  return (
    <Sheet label="Note" onClose={onClose} isFullHeight>
      {draft && Editor ? (
        <NoteEditMode
          Editor={Editor}
          draft={draft}
          linkFields={linkFields}
          onLinkFields={setLinkFields}
          onSave={save}
          onCancel={cancel}
        />
      ) : (
        <>
          <PopUpHeader onClose={onClose} centerComponent={<View />} rightComponent={editButton} />
          {hasFailed && (
            <Text
              role="alert"
              style={[typography.normal14px, styles.note, { color: palette.neutralShare4.main }]}
            >
              The editor could not be loaded. Check your connection and open the note again.
            </Text>
          )}
          <LoadingView isLoading={isLoading || (draft !== null && !hasFailed)}>
            {note ? (
              <ScrollView tabIndex={0} contentContainerStyle={styles.note}>
                <NoteView html={note} />
              </ScrollView>
            ) : (
              <View style={styles.centre}>
                <ThemedButton buttonType={ButtonType.SECONDARY} isHidden={hasFailed} onPress={edit}>
                  Add Note
                </ThemedButton>
              </View>
            )}
          </LoadingView>
        </>
      )}
    </Sheet>
  );
}

const OpenNote = whileOpen(PopUpKey.TASK_NOTE, TaskNotePopUpContent);

export function TaskNotePopUp() {
  usePreloadedEditor();
  return <OpenNote />;
}

const styles = StyleSheet.create({
  note: { paddingHorizontal: 24, paddingVertical: 12 },
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
