import { memo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { getAdvancedFilterSortOptions } from '@/core/selectors';
import { findTask } from '@/core/selectors/findTask';
import type { RootState } from '@/core/store/state';
import { getLabel } from '@/data/filters/controls';
import type { CriteriaType } from '@/data/filters/criterionKinds';
import { getSelectedFilterValues } from '@/data/filters/editorActions';
import { ADVANCED_FILTER_SORT_OPTIONS, SORT_ORDER_OPTIONS } from '@/data/filters/editorTables';
import { getSortOrder } from '@/data/filters/sorting';
import { Chip, ChipRow } from '@/ui/kit/chips';
import { HorizontalDivider } from '@/ui/kit/loading';
import { BreadCrumbChip } from '@/ui/shared/BreadCrumbChip';
import { chipControls } from './criteria/controls';
import { MenuChip, usePanelChipFrame } from './criteria/MenuChip';
import { type CriteriaProps, SelectedCriteria } from './criteria/SelectedCriteria';

const NAME = 'AdvancedFilterPopUpContent';
const GROUND = '240, 244, 248';

interface OptionsPanelProps extends CriteriaProps {
  readonly openParentPicker: () => void;
}

/** Everything of a filter but its words and its name. */
export const OptionsPanel = memo(function OptionsPanel({ openParentPicker, ...props }: OptionsPanelProps) {
  const { filter, onChoose, openPicker, openChooser } = props;
  const store = useStore<RootState>();
  const frame = usePanelChipFrame();
  const awaitedRow = useRef<CriteriaType>(null);
  const parentId = getSelectedFilterValues(filter, 'PARENT').string;
  const parent = useSelector((state: RootState) => findTask(state, parentId));
  const chip = { containerStyle: [frame, styles.chip] };

  const getSortOptions = () =>
    Object.fromEntries(
      getAdvancedFilterSortOptions(store.getState(), true).flatMap((key) => {
        const label = getLabel(ADVANCED_FILTER_SORT_OPTIONS, key);
        return label ? [[key, label]] : [];
      }),
    );

  return (
    <View style={styles.panel}>
      <View style={styles.parent}>
        <BreadCrumbChip
          task={parent}
          showLastItem
          hideArrowIcon
          containerStyle={frame}
          onPress={openParentPicker}
        />
      </View>
      <ChipRow label="More criteria" ground={GROUND} stripWidth={60}>
        <Chip {...chip} text="Tags" onPress={() => openPicker('TAG')} />
        <Chip
          {...chip}
          text="Zones"
          isHidden={getSelectedFilterValues(filter, 'ZONE').exist}
          onPress={() => {
            awaitedRow.current = 'ZONE';
            openPicker('ZONE');
          }}
        />
        <Chip {...chip} text="Time Maps" onPress={() => openPicker('TIME_MAP')} />
        {chipControls.map((control) => (
          <Chip {...chip} key={control.type} text={control.chip} onPress={() => openChooser(control)} />
        ))}
      </ChipRow>
      <View style={styles.line}>
        <MenuChip
          name={NAME}
          text={getLabel(ADVANCED_FILTER_SORT_OPTIONS, filter.sort?.toUpperCase()) ?? '-'}
          getOptions={getSortOptions}
          onChoose={(payload) => onChoose({ type: 'SORT', payload })}
        />
        <MenuChip
          name={NAME}
          text={SORT_ORDER_OPTIONS[getSortOrder(filter)]}
          getOptions={() => SORT_ORDER_OPTIONS}
          onChoose={(payload) => onChoose({ type: 'SORT_ORDER', payload })}
        />
      </View>
      <HorizontalDivider marginLeft={16} marginRight={16} />
      <SelectedCriteria {...props} awaitedRow={awaitedRow} />
    </View>
  );
});

const styles = StyleSheet.create({
  panel: { backgroundColor: `rgb(${GROUND})` },
  parent: { paddingHorizontal: 16, paddingVertical: 10 },
  line: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingVertical: 10 },
  chip: { marginRight: 8 },
});
