import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import { getSelectedTaskIds } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { updateSelectedData } from '@/core/uiState/actions';
import { find } from '@/queries/tasks';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { useEvent } from '@/ui/kit/useEvent';
import { whileOpen } from '@/ui/shell/popups/Sheet';
import { analyticsNames, getMenuOptions } from './menuOptions';
import { keepsSelection, useNodeMenuHandlers } from './useNodeMenuHandlers';

/** The commands on one task or on the selection. It draws nothing: each opening shows one action sheet. */
export const NodeMenuPopUp = whileOpen('NODE_MENU', NodeMenu);

function NodeMenu(entry: PopUpArguments['NODE_MENU']) {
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
    dispatch(closePopUp('NODE_MENU'));
    if (clearsSelection) dispatch(updateSelectedData([]));
  };
  const show = useEvent(() => {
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
