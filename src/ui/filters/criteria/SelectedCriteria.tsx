import type { ReactNode, Ref, RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getFirestoreDataByCollection, getSelectedByIds } from '@/core/selectors';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { getLabel } from '@/data/filters/controls';
import type { CriteriaType } from '@/data/filters/criterionKinds';
import { getSelectedFilterValues } from '@/data/filters/editorActions';
import { ADVANCED_FILTER_OPERATION_OPTIONS } from '@/data/filters/editorTables';
import { collectionOfList, type ListKind, listKinds } from '@/data/filters/validity';
import type { FieldAction } from '@/ui/filters/state/editorState';
import { setPickerSelection } from '@/ui/filters/state/useAdvancedFilterObject';
import { Chip, TagTimeMapBudgetChipList } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { HorizontalDivider } from '@/ui/kit/loading';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { type Control, rowControls } from './controls';
import { MenuChip, usePanelChipFrame } from './MenuChip';
import { useRowFocus } from './useRowFocus';

export interface CriteriaProps {
  readonly filter: FilterObject;
  readonly onChoose: (action: FieldAction) => void;
  readonly openPicker: (kind: ListKind) => void;
  readonly openChooser: (control: Control) => void;
  readonly deleteCriterion: (control: Control) => void;
}

interface SelectedCriteriaProps extends CriteriaProps {
  /** The row that the focus goes to as soon as it is there: it takes the place of the chip that was pressed. */
  readonly awaitedRow: RefObject<CriteriaType | null>;
}

/** One row for each criterion of the filter that has a control here. */
export function SelectedCriteria({ awaitedRow, ...props }: SelectedCriteriaProps) {
  const { filter, openChooser, deleteCriterion } = props;
  const frame = usePanelChipFrame();
  const { keepRow, focusNeighbour } = useRowFocus(awaitedRow);
  return (
    <>
      {listKinds.map((kind) => (
        <ListCriterion
          {...props}
          key={kind}
          kind={kind}
          ref={keepRow(kind)}
          onDeleted={() => focusNeighbour(kind)}
        />
      ))}
      {rowControls.map((control) => {
        const values = getSelectedFilterValues(filter, control.type);
        if (!values.exist) return null;
        return (
          <AdvancedFilterSelectedCriteria
            key={control.type}
            ref={keepRow(control.type)}
            onPress={() => openChooser(control)}
            onDelete={() => {
              deleteCriterion(control);
              focusNeighbour(control.type);
            }}
          >
            <Chip
              disableOnPress
              prefix={control.prefix}
              text={control.getText(values) ?? ''}
              containerStyle={frame}
            />
          </AdvancedFilterSelectedCriteria>
        );
      })}
    </>
  );
}

/** A task has one zone, so there is nothing to choose. */
const operationActions = {
  TAG: 'SET_TAG_OPERATION',
  TIME_MAP: 'SET_TIME_MAP_OPERATION',
  ZONE: null,
} as const;

interface ListCriterionProps extends CriteriaProps {
  readonly kind: ListKind;
  readonly onDeleted: () => void;
  readonly ref: Ref<View>;
}

function ListCriterion({ kind, filter, onChoose, openPicker, onDeleted, ref }: ListCriterionProps) {
  const dispatch = useDispatch<AppDispatch>();
  const action = operationActions[kind];
  const documents = useSelector((state: RootState) =>
    getFirestoreDataByCollection(state, collectionOfList[kind]),
  );
  const { list, string } = getSelectedFilterValues(filter, kind);
  if (list.length === 0) return null;
  return (
    <AdvancedFilterSelectedCriteria
      ref={ref}
      onPress={() => openPicker(kind)}
      onDelete={() => {
        dispatch(setPickerSelection(kind, []));
        onDeleted();
      }}
      before={
        action &&
        list.length > 1 && (
          <AdvancedFilterOperation
            selectedValue={string}
            onChange={(payload) => onChoose({ type: action, payload })}
          />
        )
      }
    >
      <View style={styles.row}>
        <TagTimeMapBudgetChipList
          items={getSelectedByIds(list, documents)}
          isTag={kind === 'TAG'}
          isTimeMap={kind === 'TIME_MAP'}
          isBudget={kind === 'ZONE'}
          hideAddMore
          disableOnPress
          disableWrapping
          allowEmptyChip={false}
          marginBottom={0}
        />
      </View>
    </AdvancedFilterSelectedCriteria>
  );
}

interface RowProps {
  /** A control of its own, which can't stand inside the row's button. */
  readonly before?: ReactNode;
  readonly children: ReactNode;
  readonly onPress: () => void;
  readonly onDelete: () => void;
  readonly ref: Ref<View>;
}

function AdvancedFilterSelectedCriteria({ before, children, onPress, onDelete, ref }: RowProps) {
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  function offerDeletion() {
    Logger.consoleLog('called', 'AdvancedFilterSelectedCriteria', 'onLongPress');
    showZtActionSheetWithOptions(['Delete'], () => {
      Logger.consoleLog('called', 'AdvancedFilterSelectedCriteria', 'onDelete');
      onDelete();
    });
  }
  return (
    <View>
      <View style={styles.row}>
        {before ? <View style={styles.before}>{before}</View> : null}
        <TouchableWrapper
          ref={ref}
          role="button"
          onPress={onPress}
          onLongPress={offerDeletion}
          // A keyboard has no long press.
          onKey={({ key }) => (key === 'Delete' || key === 'Backspace') && offerDeletion()}
          style={styles.touchArea}
        >
          {children}
        </TouchableWrapper>
      </View>
      <HorizontalDivider marginLeft={16} marginRight={16} />
    </View>
  );
}

interface OperationProps {
  readonly selectedValue: string | null | undefined;
  readonly onChange: (operation: string) => void;
}

function AdvancedFilterOperation({ selectedValue, onChange }: OperationProps) {
  const table = ADVANCED_FILTER_OPERATION_OPTIONS;
  return (
    <MenuChip
      name="AdvancedFilterOperation"
      text={getLabel(table, selectedValue) ?? table.OR}
      getOptions={() => table}
      onChoose={onChange}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  before: { marginLeft: 16, marginRight: -8, zIndex: 1 },
  touchArea: {
    flex: 1,
    minHeight: 50,
    paddingHorizontal: 16,
    paddingVertical: 8,
    justifyContent: 'center',
    overflow: 'hidden',
  },
});
