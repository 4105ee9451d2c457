import { useCallback, useState } from 'react';
import { useDispatch } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getTagTimeMapBudgetPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { PopUpKey } from '@/core/vocabulary';
import { ADVANCED_FILTER_DATE_RANGE_OPTIONS } from '@/data/filters/editorTables';
import type { CriteriaType } from '@/data/filters/vocabulary';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import type { Control } from './criteria/controls';
import type { ListKind } from './state/draft';
import type { FieldAction } from './state/editorState';

interface OpenEditor {
  readonly kind: 'relative' | 'absolute' | 'duration' | 'parent';
  /** The criterion that its result goes to. */
  readonly owner: CriteriaType;
}

export const trace = (label: string) => Logger.consoleLog('called', 'AdvancedFilterPopUpContent', label);

/** What opens when a criterion's chip or row is pressed. */
export function useCriterionEditors(onChoose: (action: FieldAction) => void) {
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions: showSheet } = useActionSheetWithCancel();
  const [editor, setEditor] = useState<OpenEditor | null>(null);

  const openChooser = useCallback(
    ({ type: owner, action, chooser }: Control) => {
      trace(`open ${owner}`);
      if (chooser === 'duration') setEditor({ kind: 'duration', owner });
      else if (chooser === 'dateRange') {
        showSheet(Object.values(ADVANCED_FILTER_DATE_RANGE_OPTIONS), (index) =>
          setEditor({ kind: index === 0 ? 'relative' : 'absolute', owner }),
        );
      } else {
        showSheet(
          chooser.map(({ label }) => label),
          (index) => onChoose({ type: action, payload: chooser[index]?.payload }),
        );
      }
    },
    [showSheet, onChoose],
  );

  const openPicker = useCallback(
    (kind: ListKind) => {
      trace(`open ${kind}`);
      const [isTag, isTimeMap, isZone] = [kind === 'TAG', kind === 'TIME_MAP', kind === 'ZONE'];
      const value = getTagTimeMapBudgetPopupValue(null, true, null, isTag, isTimeMap, isZone, true);
      dispatch(togglePopUp(PopUpKey.TAG_TIME_MAP_BUDGET, value));
    },
    [dispatch],
  );

  const openParentPicker = useCallback(() => {
    trace('open PARENT');
    setEditor({ kind: 'parent', owner: 'PARENT' });
  }, []);

  return {
    editor,
    closeEditor: () => setEditor(null),
    openers: { openChooser, openPicker, openParentPicker },
  };
}
