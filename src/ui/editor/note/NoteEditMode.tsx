import { type RefObject, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { IconButton } from '@/ui/kit/chips';
import { KeyboardRaiser } from '@/ui/kit/fields';
import { CancelIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { useWayOut } from '@/ui/shell/popups/typedText';
import type { EditorComponent } from './editorCode';
import type { FormatStates } from './formats';
import { InsertLinkPopUp, type LinkFields, noLink } from './InsertLinkPopUp';
import type { NoteEditorHandle } from './NoteEditor';
import { NoteToolbar } from './NoteToolbar';
import type { NoteDraft } from './useTaskNote';

interface NoteEditModeProps {
  readonly Editor: EditorComponent;
  readonly draft: NoteDraft;
  /** Each change is kept here, so that a save has no answer to wait for that closing could cut off. */
  readonly changedHtml: RefObject<string | null>;
  /** They outlast an edit. */
  readonly linkFields: LinkFields;
  readonly onLinkFields: (fields: LinkFields) => void;
  /** Gets what was typed so far. */
  readonly onReload: (html: string) => void;
  readonly onSave: (html: string | null) => void;
  readonly onCancel: () => void;
}

/** The wrapper's own web view knows no way to a keyboard that the user didn't ask for. */
const webView = {
  style: { flex: 1 },
  useExpoDOMWebView: false,
  keyboardDisplayRequiresUserAction: false,
};

/** The web view writes the first values into a script, between backticks. There, a note could run code of its own. */
const withoutCode = (html: string) => html.replace(/[`$]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** One edit, with a handle of its own: on a phone a handle stays bound to the first editor that it met. */
export function NoteEditMode({
  Editor,
  draft,
  changedHtml,
  linkFields,
  onLinkFields,
  onReload,
  onSave,
  onCancel,
}: NoteEditModeProps) {
  const { palette, typography } = useTheme();
  const editor = useRef<NoteEditorHandle>(null);
  const leave = useWayOut();
  const [formats, setFormats] = useState<FormatStates | null>(null);
  const [isLinkOpen, setLinkOpen] = useState(false);
  const isReady = formats !== null;
  useEffect(() => {
    changedHtml.current = null;
  }, [changedHtml]);
  useEffect(() => {
    // The web view has this function, and in the browser there is none.
    if (isReady) editor.current?.requestFocus?.();
  }, [isReady]);

  function onLinkDone(title: string, address: string) {
    editor.current?.insertLink(title, address);
    setLinkOpen(false);
    onLinkFields(noLink);
  }

  return (
    <>
      <PopUpHeader
        leftComponent={
          <IconButton
            label="Cancel"
            icon={<CancelIcon />}
            width={32}
            height={32}
            onPress={() => leave(onCancel)}
          />
        }
        centerComponent={<View />}
        isSaveDisabled={!formats}
        rightComponent={
          <ThemedButton
            buttonType={ButtonType.TERTIARY}
            hasHitSlop
            disabled={!formats}
            style={styles.save}
            textStyle={typography.semiBold14px}
            onPress={() => onSave(changedHtml.current ?? (draft.isUnsaved ? draft.html : null))}
          >
            SAVE
          </ThemedButton>
        }
      />
      <NoteToolbar
        states={formats}
        onPress={(format) => (format === 'link' ? setLinkOpen(true) : editor.current?.toggle(format))}
      />
      <HorizontalDivider />
      <View style={styles.editor}>
        <KeyboardRaiser />
        <Editor
          ref={editor}
          dom={{
            ...webView,
            // A phone may end the page while the app is in the background. It is loaded again with what was typed.
            onLoadStart: () => changedHtml.current !== null && onReload(changedHtml.current),
          }}
          initialHtml={withoutCode(draft.html)}
          color={palette.neutralShare1.main}
          onFormats={setFormats}
          onChange={(html) => {
            changedHtml.current = html;
          }}
        />
      </View>
      {isLinkOpen && (
        <InsertLinkPopUp
          fields={linkFields}
          onChange={onLinkFields}
          onDone={onLinkDone}
          onClose={() => setLinkOpen(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  save: { width: 50, height: 32, minHeight: 32, maxHeight: 32 },
  editor: { flex: 1 },
});
