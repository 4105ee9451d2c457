import type { ViewStyle } from 'react-native';
import { Logger } from '@/core/logging/logger';
import type { OptionTable } from '@/data/filters/controls';
import { Chip, useChipFrame } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ArrowIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

/** The frame of the editor's chips, which stand white on its tinted panel. */
export function usePanelChipFrame(): ViewStyle {
  return { ...useChipFrame({}), backgroundColor: useTheme().palette.appLayerBackground2.main };
}

interface MenuChipProps {
  /** Under which the press and the choice are traced. */
  readonly name: string;
  readonly text: string;
  /** Asked at the press. Without options nothing opens. */
  readonly getOptions: () => OptionTable;
  readonly onChoose: (key: string) => void;
}

/** Shows a choice, and offers the others in a sheet. */
export function MenuChip({ name, text, getOptions, onChoose }: MenuChipProps) {
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  function offer() {
    Logger.consoleLog('called', name, 'onPress');
    const options = getOptions();
    const keys = Object.keys(options);
    if (keys.length === 0) return;
    showZtActionSheetWithOptions(Object.values(options), (index) => {
      Logger.consoleLog('called', name, 'onChoose');
      const key = keys[index];
      if (key) onChoose(key);
    });
  }
  return <Chip text={text} rightIcon={<ArrowIcon />} containerStyle={usePanelChipFrame()} onPress={offer} />;
}
