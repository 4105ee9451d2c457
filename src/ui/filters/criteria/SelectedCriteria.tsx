import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getFirestoreDataByCollection, getSelectedByIds } from '@/core/selectors';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { getSelectedFilterValues } from '@/data/filters/editorActions';
import { ADVANCED_FILTER_OPERATION_OPTIONS } from '@/data/filters/editorTables';
import type { ListKind } from '@/ui/filters/state/draft';
import type { FieldAction } from '@/ui/filters/state/editorState';
import { setPickerSelection } from '@/ui/filters/state/useAdvancedFilterObject';
import { Chip, TagTimeMapBudgetChipList } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { HorizontalDivider } from '@/ui/kit/loading';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { type Control, rowControls } from './controls';
import { getLabel } from './criterionTexts';
import { MenuChip, usePanelChipFrame } from './MenuChip';

export interface CriteriaProps {
  readonly filter: FilterObject;
  readonly onChoose: (action: FieldAction) => void;
  readonly openPicker: (kind: ListKind) => void;
  readonly openChooser: (control: Control) => void;
  readonly deleteCriterion: (control: Control) => void;
}

/** One row for each criterion of the filter that has a control here. */
export function SelectedCriteria(props: CriteriaProps) {
  const { filter, openChooser, deleteCriterion } = props;
  const frame = usePanelChipFrame();
  return (
    <>
      <ListCriterion {...props} kind="TAG" />
      <ListCriterion {...props} kind="TIME_MAP" />
      <ListCriterion {...props} kind="ZONE" />
      {rowControls.map((control) => {
        const values = getSelectedFilterValues(filter, control.type);
        if (!values.exist) return null;
        return (
          <AdvancedFilterSelectedCriteria
            key={control.type}
            onPress={() => openChooser(control)}
            onDelete={() => deleteCriterion(control)}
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

const lists = {
  TAG: { collection: 'tags', action: 'SET_TAG_OPERATION' },
  TIME_MAP: { collection: 'timemaps', action: 'SET_TIME_MAP_OPERATION' },
  ZONE: { collection: 'budgets', action: undefined },
} as const;

function ListCriterion({ kind, filter, onChoose, openPicker }: CriteriaProps & { readonly kind: ListKind }) {
  const dispatch = useDispatch<AppDispatch>();
  const { collection, action } = lists[kind];
  const documents = useSelector((state: RootState) => getFirestoreDataByCollection(state, collection));
  const { list, string } = getSelectedFilterValues(filter, kind);
  if (list.length === 0) return null;
  return (
    <AdvancedFilterSelectedCriteria
      onPress={() => openPicker(kind)}
      onDelete={() => dispatch(setPickerSelection(kind, []))}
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
          hideTimeMapOperation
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
}

function AdvancedFilterSelectedCriteria({ before, children, onPress, onDelete }: RowProps) {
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
