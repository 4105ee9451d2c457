import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { ColorName, getColorObjectFromColorName, PaletteColor } from '@/core/colors';
import type { ColorObject } from '@/core/documents';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { toggleSnackbar, updateSelectedColorByPopUp } from '@/core/uiState/actions';
import { ColorPickerItemType } from '@/core/vocabulary';
import { updateTaskWithSubTree } from '@/operations/tasks';
import { ResetColorIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { OptionRow } from '@/ui/shared/OptionRow';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';

const TITLE = 'Pick a color';

export const ColorPickerPopUp = whileOpen('COLOR_PICKER', ColorPickerPopUpContent);

function ColorPickerPopUpContent({
  itemId,
  type,
  showToastMessage,
  disableRealTime,
}: PopUpArguments['COLOR_PICKER']) {
  const dispatch = useDispatch<AppDispatch>();
  const close = () => dispatch(closePopUp('COLOR_PICKER'));
  const updateBgColor = (color: ColorObject | null) => {
    let hasPassed = true;
    if (disableRealTime) dispatch(updateSelectedColorByPopUp(color, false));
    else
      hasPassed = type === ColorPickerItemType.TASK && dispatch(updateTaskWithSubTree(itemId, { color }, {}));
    if (hasPassed && showToastMessage) dispatch(toggleSnackbar({ message: 'Color set for task.' }));
    close();
  };
  // Tasks and filters show their colour as a strip, labels as a ground.
  const isStrip = type === ColorPickerItemType.TASK || type === ColorPickerItemType.FILTER;
  return (
    <Sheet label={TITLE} onClose={close}>
      <PopUpHeader title={TITLE} onClose={close} onSave={close} />
      <ScrollView>
        <OptionRow text="Reset" left={<ResetColorIcon />} onPress={() => updateBgColor(null)} />
        <HorizontalDivider />
        <View style={styles.grid}>
          {Object.keys(isStrip ? ColorName : PaletteColor).map((name) => {
            const color = getColorObjectFromColorName(name);
            return (
              <TouchableWrapper
                key={name}
                role="button"
                aria-label={name.replaceAll('_', ' ').toLowerCase()}
                hasHitSlop
                hitSlopValue={8}
                onPress={() => updateBgColor(color)}
                style={[styles.square, { backgroundColor: isStrip ? color?.sb : color?.bg }]}
              />
            );
          })}
        </View>
      </ScrollView>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 24, padding: 24 },
  square: { width: 32, height: 32, borderRadius: 4 },
});
