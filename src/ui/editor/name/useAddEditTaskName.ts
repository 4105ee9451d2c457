import { useEffect, useRef } from 'react';
import { useDispatch, useStore } from 'react-redux';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isWriteKept } from '@/data/persistence/journal';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { updateTaskWithSubTree } from '@/operations/tasks';
import { whenTaskHasArrived } from '@/ui/editor/whenTaskHasArrived';
import { guardPage } from '@/ui/kit/pageGuard';
import { inLineParsingTaskName, type NameHighlight } from '@/ui/phrases';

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

  /** A later save that begins before the write takes the place of this one. */
  function save(fields: InLineParsingObject, onEnd: (isKept: boolean) => void): void {
    if (!taskId || !name.current || isWriting.current) return;
    // As they were read while typing: "tomorrow" stays that day when midnight passes before the save.
    const parsed = { ...inLineParsingTaskName(name.current, highlights.current), ...fields };
    const write = async () => {
      if (pendingSave.current !== timer) return endGuard();
      isWriting.current = true;
      const hasPassed = dispatch(updateTaskWithSubTree(taskId, {}, parsed));
      const isKept = hasPassed && (await dispatch(isWriteKept(`tasks/${taskId}`)));
      isWriting.current = false;
      pendingSave.current = null;
      endGuard();
      onEnd(isKept);
    };
    // Only a draft can still be on its way. Another task that isn't there is gone, and the user is told at once.
    const start = () => (isEditMode ? write() : whenTaskHasArrived(store, taskId, write));
    const timer = setTimeout(start, 0);
    pendingSave.current = timer;
    const endGuard = guardPage(() => true);
  }

  return {
    onTaskNameChange(text: string): void {
      Logger.consoleLog('called', 'useAddEditTaskName', 'onTaskNameChange');
      name.current = text;
    },
    onTaskNameHighlightChange(list: readonly NameHighlight[]): void {
      highlights.current = list;
    },
    onTaskNameSave(): void {
      Logger.consoleLog('called', 'useAddEditTaskName', 'onTaskNameSave');
      save(isEditMode ? {} : { inTrash: false }, (isKept) => callback.current?.(isKept));
    },
    /** Writes what the save would, but leaves a draft in the trash. What the device can't keep isn't handed over. */
    handOver(onKept: () => void): void {
      save({}, (isKept) => isKept && onKept());
    },
    /** No value until the field has been drawn. */
    getPendingTaskName: (): string | undefined => name.current,
    isSavePending: (): boolean => pendingSave.current !== null,
  };
}
