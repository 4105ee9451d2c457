import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import { AlertMessages } from '@/core/rest/messages';
import { hasNetwork } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { IconButton } from '@/ui/kit/chips';
import { EditIcon } from '@/ui/kit/icons';
import { LoadingView } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { NoteView } from '@/ui/shared/note/NoteView';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { TypedText } from '@/ui/shell/popups/typedText';
import { useEditorCode, usePreloadedEditor } from './editorCode';
import { noLink } from './InsertLinkPopUp';
import { NoteEditMode } from './NoteEditMode';
import { useTaskNote } from './useTaskNote';

function TaskNotePopUpContent({ taskId }: PopUpArguments['TASK_NOTE']) {
  const dispatch = useDispatch<AppDispatch>();
  const { palette, typography } = useTheme();
  const { note, draft, isLoading, isOutOfReach, edit, resume, cancel, save } = useTaskNote(taskId ?? null);
  const { Editor, hasFailed } = useEditorCode();
  // With a connection, a new build has taken the place of the one that this page was loaded from.
  const isConnected = useSelector(hasNetwork);
  const failure = isConnected
    ? 'The editor could not be loaded. Reload the page and open the note again.'
    : 'The editor could not be loaded. Check your connection and open the note again.';
  const isUnknown = isOutOfReach && !isLoading;
  const problem = isUnknown ? AlertMessages.offlineMessage : hasFailed ? failure : undefined;
  const [linkFields, setLinkFields] = useState(noLink);
  const changedHtml = useRef<string | null>(null);
  const onClose = () => dispatch(closePopUp('TASK_NOTE'));

  const editButton = (
    <IconButton
      label="Edit note"
      icon={<EditIcon />}
      width={32}
      height={32}
      isHidden={isLoading || isOutOfReach || hasFailed}
      onPress={edit}
    />
  );
  return (
    <Sheet label="Note" onClose={onClose} onTouchBackdrop={onClose} isFullHeight>
      <TypedText exists={() => draft !== null && (draft.isUnsaved || changedHtml.current !== null)} />
      {draft && Editor ? (
        <NoteEditMode
          Editor={Editor}
          draft={draft}
          changedHtml={changedHtml}
          linkFields={linkFields}
          onLinkFields={setLinkFields}
          onReload={resume}
          onSave={save}
          onCancel={cancel}
        />
      ) : (
        <>
          <PopUpHeader onClose={onClose} centerComponent={<View />} rightComponent={editButton} />
          {problem && (
            <Text
              role="alert"
              style={[typography.normal14px, styles.note, { color: palette.neutralShare4.main }]}
            >
              {problem}
            </Text>
          )}
          <LoadingView isLoading={isLoading || (draft !== null && !hasFailed)}>
            {note ? (
              <ScrollView tabIndex={0} contentContainerStyle={styles.note}>
                <NoteView html={note} />
              </ScrollView>
            ) : (
              <View style={styles.centre}>
                <ThemedButton
                  buttonType={ButtonType.SECONDARY}
                  isHidden={problem !== undefined}
                  onPress={edit}
                >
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

const OpenNote = whileOpen('TASK_NOTE', TaskNotePopUpContent);

export function TaskNotePopUp() {
  usePreloadedEditor();
  return <OpenNote />;
}

const styles = StyleSheet.create({
  note: { paddingHorizontal: 24, paddingVertical: 12 },
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
