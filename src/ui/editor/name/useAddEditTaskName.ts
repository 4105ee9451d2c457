import { useEffect, useRef } from 'react';
import { useDispatch, useStore } from 'react-redux';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isWriteKept } from '@/data/persistence/journal';
import { updateTaskWithSubTree } from '@/operations/tasks';
import { whenTaskHasArrived } from '@/ui/editor/whenTaskHasArrived';
import { inLineParsingTaskName, type NameHighlight } from '@/ui/phrases';

const SAVE_DELAY = 300;

interface NameSaveInputs {
  readonly taskId: string | null;
  /** Otherwise the task is a draft, which the save takes out of the trash. */
  readonly isEditMode: boolean | null;
  /** Learns whether the update passed its checks and the device could keep it. Not called once the owner has gone. */
  readonly onSaveCallback?: (hasPassed: boolean) => void;
}

/**
 * Keeps what the name field shows until it is saved. Its owner is one opening of a popup: a pending save still
 * writes after the popup has closed, but never reaches into a later opening.
 */
export function useAddEditTaskName({ taskId, isEditMode, onSaveCallback }: NameSaveInputs) {
  const dispatch = useDispatch<AppDispatch>();
  const store = useStore<RootState>();
  const name = useRef<string>(undefined);
  const highlights = useRef<readonly NameHighlight[]>(noItems);
  const pendingSave = useRef<ReturnType<typeof setTimeout>>(null);
  const isWriting = useRef(false);
  const callback = useRef(onSaveCallback);
  useEffect(() => {
    callback.current = onSaveCallback;
    return () => {
      callback.current = undefined;
    };
  });

  function onTaskNameSave(): void {
    Logger.consoleLog('called', 'useAddEditTaskName', 'onTaskNameSave');
    if (!taskId || !name.current || isWriting.current) return;
    // As they were read while typing: "tomorrow" stays that day when midnight passes before the save.
    const settings = inLineParsingTaskName(name.current, highlights.current);
    const parsed = { ...settings, ...(!isEditMode && { inTrash: false }) };
    const save = async () => {
      if (pendingSave.current !== timer) return;
      isWriting.current = true;
      const hasPassed = dispatch(updateTaskWithSubTree(taskId, {}, parsed));
      const isKept = hasPassed && (await dispatch(isWriteKept(`tasks/${taskId}`)));
      isWriting.current = false;
      pendingSave.current = null;
      callback.current?.(isKept);
    };
    // Only a draft can still be on its way. Another task that isn't there is gone, and the user is told at once.
    const start = () => (isEditMode ? save() : whenTaskHasArrived(store, taskId, save));
    const timer = setTimeout(start, SAVE_DELAY);
    pendingSave.current = timer;
  }

  return {
    onTaskNameChange(text: string): void {
      Logger.consoleLog('called', 'useAddEditTaskName', 'onTaskNameChange');
      name.current = text;
    },
    onTaskNameHighlightChange(list: readonly NameHighlight[]): void {
      highlights.current = list;
    },
    onTaskNameSave,
    /** No value until the field has been drawn. */
    getPendingTaskName: (): string | undefined => name.current,
    isSavePending: (): boolean => pendingSave.current !== null,
  };
}
