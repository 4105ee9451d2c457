import { StyleSheet, TextInput } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet } from '@/ui/shell/popups/Sheet';

export interface LinkFields {
  readonly title: string;
  readonly url: string;
}

export const noLink: LinkFields = { title: '', url: '' };

interface InsertLinkPopUpProps {
  readonly fields: LinkFields;
  readonly onChange: (fields: LinkFields) => void;
  readonly onDone: (title: string, address: string) => void;
  readonly onClose: () => void;
}

export function InsertLinkPopUp({ fields, onChange, onDone, onClose }: InsertLinkPopUpProps) {
  const { palette, typography } = useTheme();
  const url = fields.url.trim();
  const input = (name: keyof LinkFields, placeholder: string) => ({
    placeholder,
    'aria-label': placeholder,
    placeholderTextColor: palette.neutralShare5.main,
    value: fields[name],
    onChangeText: (text: string) => onChange({ ...fields, [name]: text }),
    multiline: true,
    blurOnSubmit: true,
    style: [typography.normal16px, styles.input, { color: palette.neutralShare1.main }],
  });
  return (
    <Sheet label="Insert link" onClose={onClose}>
      <PopUpHeader
        onClose={onClose}
        onSave={() => onDone(fields.title, /^https?:\/\//.test(url) ? url : `http://${url}`)}
        isSaveDisabled={!fields.title || !url}
      />
      <TextInput {...input('title', 'Insert link title')} autoFocus />
      <TextInput {...input('url', 'Insert url')} autoCapitalize="none" autoCorrect={false} inputMode="url" />
    </Sheet>
  );
}

const styles = StyleSheet.create({
  input: { marginHorizontal: 20, marginVertical: 8, padding: 4 },
});
