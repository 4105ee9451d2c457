import type { DrawerContentComponentProps } from '@react-navigation/drawer';
import { memo, useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getColor } from '@/core/colors';
import type { AdvancedFilter } from '@/core/documents';
import { getAdvancedFilterName } from '@/core/getters/advancedFilter';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import { getAdvancedFilterList, getMainLeftPaneSelectedId } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { setMainLeftPaneSelectedId, toggleShowFullPageSpinner } from '@/core/uiState/actions';
import { sortFiltersByName } from '@/core/utils';
import { AppScreens } from '@/core/vocabulary';
import { deleteAdvanceFilter } from '@/operations/filters';
import { ColorCircle } from '@/ui/kit/chips';
import { announce, useActionSheetWithCancel, useAlert } from '@/ui/kit/dialogs';
import { LeftPaneFiltersIcon, LeftPaneFiltersPlusIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { getFlatListParamsValue, navigate } from '@/ui/shell/navigation/reference';
import { ExpansionPanel } from './ExpansionPanel';

type Navigation = DrawerContentComponentProps['navigation'];

/** The drawer's section with the user's saved filters. */
export const LeftPaneFilterContent = memo(function LeftPaneFilterContent({
  navigation,
}: {
  readonly navigation: Navigation;
}) {
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const { createTwoButtonAlert } = useAlert();
  const filters = useSelector(getAdvancedFilterList);
  const sortedFilters = useMemo(() => [...filters].sort(sortFiltersByName), [filters]);
  const selectedId = useSelector(getMainLeftPaneSelectedId);

  const openEditor = (filterId: string | null) => dispatch(openPopUp('ADVANCE_FILTER', { filterId }));

  const addFilter = () => {
    Logger.addAction('mobile_add_filter_plus_pressed');
    openEditor(null);
  };

  const confirmDeletion = (filterId: string) => {
    const remove = () => {
      if (dispatch(deleteAdvanceFilter(filterId))) announce('Deleted.');
    };
    createTwoButtonAlert('', 'Delete Filter? ', 'DELETE', remove, 'CANCEL', undefined, true);
  };

  const offerActions = (filterId: string) => {
    const actions = [
      { text: 'Edit Filter', run: () => openEditor(filterId) },
      { text: 'Delete Filter', run: () => confirmDeletion(filterId) },
    ];
    showZtActionSheetWithOptions(
      actions.map(({ text }) => text),
      (index) => actions[index]?.run(),
    );
  };

  const showFilter = (filterId: string) => {
    Logger.addAction('mobile_filter_item_pressed');
    navigate(AppScreens.ADVANCE_FILTER, getFlatListParamsValue({ isAdvancedFilter: true, filterId }));
    dispatch(setMainLeftPaneSelectedId(filterId));
    dispatch(toggleShowFullPageSpinner(true));
    navigation.closeDrawer();
  };

  return (
    <ExpansionPanel
      title="Filters"
      titleIcon={<LeftPaneFiltersIcon />}
      expandedKey="ZT_Left_Filters"
      plusComponent={<PlusButton onPress={addFilter} />}
    >
      <View style={styles.rows}>
        {sortedFilters.map((filter) => (
          <FilterRow
            key={filter.id}
            filter={filter}
            isSelected={filter.id === selectedId}
            onPress={() => showFilter(filter.id)}
            onLongPress={() => offerActions(filter.id)}
          />
        ))}
      </View>
    </ExpansionPanel>
  );
});

function PlusButton({ onPress }: { readonly onPress: () => void }) {
  return (
    <TouchableWrapper
      role="button"
      aria-label="Add filter"
      isTouchableWithoutFeedback
      hasHitSlop
      hitSlopValue={12}
      onPress={onPress}
      style={styles.plus}
    >
      <LeftPaneFiltersPlusIcon />
    </TouchableWrapper>
  );
}

interface FilterRowProps {
  readonly filter: AdvancedFilter;
  readonly isSelected: boolean;
  readonly onPress: () => void;
  readonly onLongPress: () => void;
}

function FilterRow({ filter, isSelected, onPress, onLongPress }: FilterRowProps) {
  const { palette, typography } = useTheme();
  return (
    <TouchableWrapper
      role="button"
      aria-selected={isSelected}
      aria-current={isSelected ? 'page' : undefined}
      isTouchableOpacity
      onPress={onPress}
      onLongPress={onLongPress}
      style={isSelected && { backgroundColor: palette.neutralShare10.main }}
    >
      <View style={styles.row}>
        <ColorCircle color={getColor(filter)} />
        <Text
          numberOfLines={2}
          style={[typography.normal14px, styles.name, { color: palette.neutralShare1.main }]}
        >
          {getAdvancedFilterName(filter)}
        </Text>
      </View>
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  plus: { width: 32, height: 32, marginLeft: 12, alignItems: 'center', justifyContent: 'center' },
  rows: { paddingLeft: 24 },
  row: { minHeight: 48, marginRight: 12, flexDirection: 'row', alignItems: 'center' },
  name: { flexShrink: 1, marginLeft: 14 },
});
