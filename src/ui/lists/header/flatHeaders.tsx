import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import type { AdvancedFilter } from '@/core/documents';
import { getAdvancedFilterName } from '@/core/getters/advancedFilter';
import { getAdvancedFilterSortOptions, getAdvanceFilterById } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { ADVANCED_FILTER_SORT_OPTIONS, SORT_ORDER_OPTIONS } from '@/data/filters/editorTables';
import { getSortOrder } from '@/data/filters/sorting';
import { updateAdvanceFilter } from '@/operations/filters';
import { emptyTrash } from '@/operations/tasks';
import { Chip, useChipFrame } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ArrowIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { setTrashAloud } from '@/ui/shell/feedback/trash';
import { RescheduleButton } from './RescheduleButton';

const sortLabels: ReadonlyMap<unknown, string> = new Map(Object.entries(ADVANCED_FILTER_SORT_OPTIONS));
const dividerMargins = { marginBottom: 4, marginRight: 24, marginLeft: 16 };

interface HeaderChipProps {
  readonly text: string;
  readonly onPress: () => void;
  /** One that opens a list of choices has an arrow; the others have a fixed width. */
  readonly isChoice?: boolean;
}

function HeaderChip({ text, onPress, isChoice }: HeaderChipProps) {
  const { palette, typography } = useTheme();
  return (
    <Chip
      text={text}
      onPress={onPress}
      rightIcon={isChoice ? <ArrowIcon /> : undefined}
      containerStyle={[
        useChipFrame({}),
        { borderColor: palette.neutralShare7.main },
        !isChoice && styles.fixed,
      ]}
      textStyle={[typography.normal12px, { color: palette.neutralShare1.main }]}
    />
  );
}

export function TrashHeader({ taskIds }: { readonly taskIds: readonly string[] | null | undefined }) {
  const dispatch = useDispatch<AppDispatch>();
  return (
    <>
      <View style={[styles.chips, styles.centred]}>
        <HeaderChip text="Empty Trash" onPress={() => dispatch(emptyTrash())} />
        <HeaderChip text="Restore All" onPress={() => dispatch(setTrashAloud(taskIds ?? [], false))} />
      </View>
      <HorizontalDivider marginTop={26} {...dividerMargins} />
    </>
  );
}

function SortChips({ filter }: { readonly filter: AdvancedFilter }) {
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  // An order that has no name is not offered.
  const keys = useSelector((state: RootState) => getAdvancedFilterSortOptions(state, false)).filter((key) =>
    sortLabels.has(key),
  );
  const chooseSort = () => {
    if (keys.length === 0) return;
    showZtActionSheetWithOptions(
      keys.map((key) => sortLabels.get(key) ?? key),
      (index) => dispatch(updateAdvanceFilter(filter.id, { sort: keys[index] })),
    );
  };
  const chooseOrder = () =>
    showZtActionSheetWithOptions(Object.values(SORT_ORDER_OPTIONS), (index) =>
      dispatch(updateAdvanceFilter(filter.id, { sortOrder: index === 0 ? 'ASC' : 'DESC' })),
    );
  return (
    <View style={styles.chips}>
      <HeaderChip isChoice text={sortLabels.get(filter.sort) ?? '-'} onPress={chooseSort} />
      <HeaderChip isChoice text={SORT_ORDER_OPTIONS[getSortOrder(filter)]} onPress={chooseOrder} />
    </View>
  );
}

export function FilterHeader({
  filterId,
  isCollapsed,
}: {
  readonly filterId: string;
  readonly isCollapsed: boolean;
}) {
  const { palette, typography } = useTheme();
  const filter = useSelector((state: RootState) => getAdvanceFilterById(state, filterId));
  return (
    <>
      {!isCollapsed && <RescheduleButton />}
      {!isCollapsed && filter && <SortChips filter={filter} />}
      <Text
        role="heading"
        style={[typography.semiBoldAg16px, styles.name, { color: palette.neutralShare1.main }]}
      >
        {getAdvancedFilterName(filter)}
      </Text>
      <HorizontalDivider marginTop={37} {...dividerMargins} />
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', justifyContent: 'flex-end', gap: 12, marginTop: 16, marginHorizontal: 24 },
  centred: { justifyContent: 'center', marginTop: 26 },
  fixed: { width: 119, justifyContent: 'center' },
  name: { marginTop: 16, marginHorizontal: 16 },
});
