import { useEffect, useEffectEvent } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getNodeMenuValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import { getSelectedTaskIds } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { PopUpEntry, RootState } from '@/core/store/state';
import { updateSelectedData } from '@/core/uiState/actions';
import { PopUpKey } from '@/core/vocabulary';
import { find } from '@/queries/tasks';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { whileOpen } from '@/ui/shell/popups/Sheet';
import { analyticsNames, getMenuOptions } from './menuOptions';
import { keepsSelection, useNodeMenuHandlers } from './useNodeMenuHandlers';

/** The commands on one task or on the selection. It draws nothing: each opening shows one action sheet. */
export const NodeMenuPopUp = whileOpen(PopUpKey.NODE_MENU, NodeMenu);

const closed = getNodeMenuValue(
  null,
  null,
  null,
  undefined,
  null,
  null,
  null,
  null,
  null,
  false,
  false,
  false,
);

function NodeMenu(entry: PopUpEntry) {
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const selectedIds = useSelector(getSelectedTaskIds);
  // A selection that was left behind is not what a task's own menu is about.
  const taskIds = entry.taskId ? [entry.taskId] : selectedIds;
  const isOnHold = useSelector(
    (state: RootState) => taskIds.length === 1 && Boolean(find(taskIds[0], state)?.zentConfig?.onHold),
  );
  const handlers = useNodeMenuHandlers({ ...entry, taskIds, isOnHold });

  const close = (clearsSelection = true) => {
    dispatch(togglePopUp(PopUpKey.NODE_MENU, closed));
    if (clearsSelection) dispatch(updateSelectedData([]));
  };
  const show = useEffectEvent(() => {
    const options = getMenuOptions(entry.type, isOnHold);
    const choose = (index: number) => {
      const key = options[index]?.key;
      if (!key) return close();
      const analyticsName = analyticsNames[key];
      if (analyticsName) Logger.addAction(analyticsName);
      handlers[key]();
      close(Boolean(entry.taskId) || !keepsSelection.includes(key));
    };
    showZtActionSheetWithOptions(
      options.map(({ text }) => text),
      choose,
      {},
      () => close(),
    );
  });
  useEffect(() => show(), []);
  return null;
}
