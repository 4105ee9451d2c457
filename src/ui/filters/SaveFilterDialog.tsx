import { StyleSheet, TextInput, useWindowDimensions, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { ColorPickerItemType } from '@/core/vocabulary';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { ColorCircle, IconButton } from '@/ui/kit/chips';
import { saveOnEnter } from '@/ui/kit/fields';
import { isAtDesk } from '@/ui/kit/mouse';
import { useTheme } from '@/ui/kit/theme';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';

const LARGEST_WIDTH = 480;

interface SaveFilterDialogProps {
  readonly isOpen: boolean;
  readonly title: string;
  readonly isTitleInvalid: boolean;
  readonly color: string | undefined;
  readonly onChangeTitle: (title: string) => void;
  readonly onSave: () => void;
  readonly onClose: () => void;
}

/** Asks for the filter's name and colour. */
export function SaveFilterDialog(props: SaveFilterDialogProps) {
  const { isOpen, title, isTitleInvalid, color, onChangeTitle, onSave, onClose } = props;
  const dispatch = useDispatch<AppDispatch>();
  const { palette, typography } = useTheme();
  const { width } = useWindowDimensions();
  const borderColor = (isTitleInvalid ? palette.supportRed : palette.neutralShare7).main;

  function openColorPicker() {
    dispatch(openPopUp('COLOR_PICKER', { type: ColorPickerItemType.FILTER, disableRealTime: true }));
  }

  return (
    <PopUpModal isOpen={isOpen} aria-label="Save filter" borderRadius={8} onClose={onClose}>
      <View style={[styles.card, { width: Math.min(width - 48, LARGEST_WIDTH) }]}>
        <View style={styles.row}>
          <IconButton
            label="Filter color"
            icon={<ColorCircle color={color} circleSize={12} containerSize={30} />}
            hitSlopValue={8}
            onPress={openColorPicker}
          />
          <TextInput
            autoFocus={isAtDesk()}
            aria-label="Filter title"
            aria-invalid={isTitleInvalid}
            placeholder="Enter filter title ..."
            placeholderTextColor={palette.neutralShare5.main}
            value={title}
            onChangeText={onChangeTitle}
            {...saveOnEnter(onSave)}
            style={[typography.normal16px, styles.field, { color: palette.neutralShare1.main, borderColor }]}
          />
        </View>
        <View style={[styles.row, styles.buttons]}>
          <ThemedButton buttonType={ButtonType.TERTIARY} onPress={onClose}>
            CANCEL
          </ThemedButton>
          <ThemedButton onPress={onSave}>SAVE</ThemedButton>
        </View>
      </View>
    </PopUpModal>
  );
}

const styles = StyleSheet.create({
  card: { height: 180, paddingHorizontal: 16, paddingVertical: 24, justifyContent: 'space-between' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: { flex: 1, minWidth: 0, height: 44, paddingHorizontal: 12, borderWidth: 1, borderRadius: 4 },
  buttons: { justifyContent: 'flex-end' },
});
