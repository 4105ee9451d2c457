import { useEffect, useRef } from 'react';
import { useDispatch, useStore } from 'react-redux';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { updateTaskWithSubTree } from '@/operations/tasks';
import { whenTaskHasArrived } from '@/ui/editor/whenTaskHasArrived';
import { inLineParsingTaskName, isSameHighlight, type NameHighlight, parseNlp } from '@/ui/phrases';

const SAVE_DELAY = 300;

interface NameSaveInputs {
  readonly taskId: string | null;
  /** Otherwise the task is a draft, which the save takes out of the trash. */
  readonly isEditMode: boolean | null;
  /** Learns whether the update passed its checks. Not called once the owner has gone. */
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
  const callback = useRef(onSaveCallback);
  useEffect(() => {
    callback.current = onSaveCallback;
    return () => {
      callback.current = undefined;
    };
  });

  function onTaskNameSave(): void {
    Logger.consoleLog('called', 'useAddEditTaskName', 'onTaskNameSave');
    if (!taskId || !name.current) return;
    const parsed = { ...parse(name.current, highlights.current), ...(!isEditMode && { inTrash: false }) };
    const save = () => {
      if (pendingSave.current !== timer) return;
      pendingSave.current = null;
      const hasPassed = dispatch(updateTaskWithSubTree(taskId, {}, parsed));
      callback.current?.(hasPassed);
    };
    const timer = setTimeout(() => whenTaskHasArrived(store, taskId, save), SAVE_DELAY);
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

/** Reads the highlighted phrases anew: "today" may have been typed before midnight. */
function parse(name: string, shown: readonly NameHighlight[]) {
  const isShown = (highlight: NameHighlight) => shown.some((other) => isSameHighlight(other, highlight));
  return inLineParsingTaskName(name, shown.length > 0 ? parseNlp(name).filter(isShown) : noItems);
}
