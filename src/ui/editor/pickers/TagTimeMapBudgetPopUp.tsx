import { LegendList } from '@legendapp/list/react-native';
import { useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { toggleTimeMapOperation } from '@/operations/tasks';
import { getDefaultColor, isValidColor } from '@/queries/eventDisplay/colors';
import { find } from '@/queries/tasks';
import { Chip, ColorCircle, useChipFrame } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ArrowIcon, MarkCompleteCheckedCircleIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { OPTION_ROW_HEIGHT, OptionRow } from '@/ui/shared/OptionRow';
import { SearchTermInput } from '@/ui/shared/SearchTermInput';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { getVisibleLabels, type Label, labelKinds } from './labelKinds';

/** Picks the tags, the time maps or the zone of a task, or of a form that saves later. */
export const TagTimeMapBudgetPopUp = whileOpen('TAG_TIME_MAP_BUDGET', TagTimeMapBudgetPopUpContent);

/** What arrives while the user chooses is added to the choice. */
function useChosenIds(storedIds: readonly string[]) {
  const [choice, setChoice] = useState({ storedIds, ids: storedIds });
  if (choice.storedIds !== storedIds)
    setChoice({ storedIds, ids: [...new Set([...choice.ids, ...storedIds])] });
  const { ids } = choice;
  const toggle = (id: string) =>
    setChoice({ storedIds, ids: ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id] });
  return [ids, toggle] as const;
}

function TagTimeMapBudgetPopUpContent({
  taskId,
  isTag,
  isTimeMap,
  disableRealTime,
}: PopUpArguments['TAG_TIME_MAP_BUDGET']) {
  const kind = labelKinds[isTag ? 'tags' : isTimeMap ? 'timeMaps' : 'zone'];
  const isSingle = kind === labelKinds.zone;
  const theme = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  const labels: readonly Label[] =
    useSelector((state: RootState) => state.firestore.ordered[kind.collection]) ?? noItems;
  const [chosenIds, toggle] = useChosenIds(
    useSelector(
      (state: RootState) => (disableRealTime ? kind.selectFormIds(state) : kind.getOwnIds(task)),
      shallowEqual,
    ),
  );
  // Rows change their places when the user searches, never under the finger that ticks them.
  const [search, setSearch] = useState<{ text: string; firstIds: readonly string[] }>({
    text: '',
    firstIds: noItems,
  });
  const shown = useMemo(() => getVisibleLabels(labels, search.text, search.firstIds), [labels, search]);

  const close = () => dispatch(closePopUp('TAG_TIME_MAP_BUDGET'));
  const save = (ids: readonly string[]) => {
    close();
    dispatch(disableRealTime ? kind.handToForm(ids) : kind.write(taskId, ids));
  };
  const renderRow = ({ item: { id, name, color } }: { readonly item: Label }) => {
    const isChosen = chosenIds.includes(id);
    return (
      <OptionRow
        role="checkbox"
        aria-checked={isChosen}
        text={name}
        left={<ColorCircle color={isValidColor(color?.bg) ? color?.bg : getDefaultColor(theme).bg} />}
        right={isChosen && <MarkCompleteCheckedCircleIcon />}
        onPress={() => (isSingle ? save(isChosen ? [] : [id]) : toggle(id))}
      />
    );
  };
  return (
    <Sheet label={kind.title} onClose={close} isFullHeight>
      <PopUpHeader title={kind.title} onClose={close} onSave={isSingle ? undefined : () => save(chosenIds)} />
      <SearchTermInput
        value={search.text}
        placeholder={kind.placeholder}
        onChangeText={(text) => setSearch({ text, firstIds: chosenIds })}
      />
      <HorizontalDivider />
      {isTimeMap && !disableRealTime && task && (
        <PopUpTimeMapOperation task={task} isDisabled={chosenIds.length < 2} />
      )}
      <LegendList
        data={shown}
        extraData={chosenIds}
        keyExtractor={({ id }) => id}
        renderItem={renderRow}
        getFixedItemSize={() => OPTION_ROW_HEIGHT}
        recycleItems
        keyboardShouldPersistTaps="always"
        style={styles.list}
      />
    </Sheet>
  );
}

const combinations = ['Intersection', 'Combination'] as const;

function PopUpTimeMapOperation({ task, isDisabled }: { readonly task: Task; readonly isDisabled: boolean }) {
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const own = task.zentConfig?.timeMapOperation;
  const operation = own ?? task.inheritedConfigs?.timeMapOperation;
  // The command stores the opposite of what it is given.
  const choose = (index: number) => dispatch(toggleTimeMapOperation(task.id, index === 0 ? 'OR' : 'AND'));
  return (
    <View style={[styles.combination, (isDisabled || (!own && Boolean(operation))) && styles.dim]}>
      <Text style={[typography.normal14px, { color: palette.neutralShare1.main }]}>Combination Type</Text>
      <Chip
        text={combinations[operation === 'AND' ? 0 : 1]}
        rightIcon={<ArrowIcon />}
        containerStyle={useChipFrame({})}
        disableOnPress={isDisabled}
        onPress={() => showZtActionSheetWithOptions(combinations, choose)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  combination: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 24,
    paddingVertical: 12,
  },
  dim: { opacity: 0.25 },
});
