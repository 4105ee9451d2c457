import { StyleSheet, View } from 'react-native';
import {
  BoldIcon,
  BulletsListIcon,
  InsetLinkIcon,
  ItalicIcon,
  OrderedListListIcon,
  StrikethroughIcon,
  UnderLineIcon,
} from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import type { Format, FormatStates } from './formats';

const tools = [
  { format: 'bold', label: 'Bold', Icon: BoldIcon },
  { format: 'italic', label: 'Italic', Icon: ItalicIcon },
  { format: 'bulletList', label: 'Bulleted list', Icon: BulletsListIcon },
  { format: 'orderedList', label: 'Numbered list', Icon: OrderedListListIcon },
  { format: 'link', label: 'Insert link', Icon: InsetLinkIcon },
  { format: 'underline', label: 'Underline', Icon: UnderLineIcon },
  { format: 'strike', label: 'Strikethrough', Icon: StrikethroughIcon },
] as const;

const tints = { active: 'primaryShade6', available: 'neutralShare4', unavailable: 'neutralShare10' } as const;

interface NoteToolbarProps {
  /** Null until the editor is ready. */
  readonly states: FormatStates | null;
  readonly onPress: (format: Format) => void;
}

export function NoteToolbar({ states, onPress }: NoteToolbarProps) {
  const { palette } = useTheme();
  return (
    <View role="toolbar" aria-label="Formatting" style={styles.row}>
      {tools.map(({ format, label, Icon }) => {
        const state = states?.[format] ?? 'unavailable';
        return (
          <TouchableWrapper
            key={format}
            role="button"
            aria-label={label}
            aria-selected={state === 'active'}
            disabled={state === 'unavailable'}
            onPress={() => onPress(format)}
            style={styles.tool}
          >
            <Icon color={palette[tints[state]].main} />
          </TouchableWrapper>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-evenly', paddingBottom: 4 },
  tool: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 4 },
});
