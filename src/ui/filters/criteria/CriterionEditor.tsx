import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { useTheme } from '@/ui/kit/theme';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';

interface CriterionEditorProps extends FooterProps {
  readonly title: string;
  readonly children: ReactNode;
}

/** The small popup around the fields of one criterion. */
export function CriterionEditor({ title, children, ...footer }: CriterionEditorProps) {
  return (
    <PopUpModal isOpen aria-label={title} borderRadius={4} onClose={footer.onCancel}>
      <View style={styles.editor}>
        <CriterionEditorTitleBar text={title} />
        <ScrollView keyboardShouldPersistTaps="always" contentContainerStyle={styles.fields}>
          {children}
        </ScrollView>
        <CriterionEditorFooter {...footer} />
      </View>
    </PopUpModal>
  );
}

function CriterionEditorTitleBar({ text }: { readonly text: string }) {
  const { palette, typography } = useTheme();
  return (
    <View style={[styles.titleBar, { backgroundColor: palette.primaryShade6.main }]}>
      <Text role="heading" style={[typography.semiBold16px, styles.title]}>
        {text}
      </Text>
    </View>
  );
}

interface FooterProps {
  readonly disabledAdd?: boolean;
  readonly onCancel: () => void;
  readonly onAdd: () => void;
}

function CriterionEditorFooter({ disabledAdd = false, onCancel, onAdd }: FooterProps) {
  return (
    <View style={styles.footer}>
      <ThemedButton buttonType={ButtonType.TERTIARY} onPress={onCancel}>
        Cancel
      </ThemedButton>
      <ThemedButton disabled={disabledAdd} style={disabledAdd && styles.dim} onPress={onAdd}>
        Add
      </ThemedButton>
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { width: 300, flexShrink: 1 },
  titleBar: { paddingHorizontal: 16, paddingVertical: 14 },
  title: { color: '#fff' },
  fields: { paddingHorizontal: 16, paddingTop: 8 },
  footer: { flexDirection: 'row', justifyContent: 'center', gap: 16, padding: 12 },
  dim: { opacity: 0.5 },
});
