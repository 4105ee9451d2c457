import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import {
  getFirestoreOrderedByCollection,
  getRequestingByCollection,
  getTaskDetails,
  isConfirmed,
} from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isFollowingTaskDetails, loadTaskDetails } from '@/data/listeners/taskDetails';
import { isWriteKept } from '@/data/persistence/journal';
import { addOrUpdateTaskDetail } from '@/operations/tasks';
import { find } from '@/queries/tasks';
import { sanitizeHtml } from '@/ui/shared/note/sanitize';
import { getNoteForms } from './noteForms';

/** What an edit starts from. No delivery changes it. */
export interface NoteDraft {
  readonly html: string;
  /** It holds what was typed and not stored: a save was refused, or the editor's page had to be loaded again. */
  readonly isUnsaved: boolean;
}

/** The editor below the popup has usually started the listener, and ends it. */
function useDetails(taskId: string | null) {
  const dispatch = useDispatch<AppDispatch>();
  const isFollowed = useSelector(() => taskId === null || isFollowingTaskDetails(taskId));
  const isRequesting = useSelector((state: RootState) => getRequestingByCollection(state, 'taskDetails'));
  const details = useSelector((state: RootState) =>
    taskId ? getTaskDetails(getFirestoreOrderedByCollection(state, 'taskDetails'), taskId) : null,
  );
  useEffect(() => {
    if (taskId && !isFollowed) dispatch(loadTaskDetails(taskId, 'taskDetails'));
  }, [taskId, isFollowed, dispatch]);
  // Then the task has a note, and it isn't on the device.
  const isOutOfReach = useSelector(
    (state: RootState) =>
      !details && Boolean(find(taskId, state)?.shortNote) && !isConfirmed(state, 'taskDetails'),
  );
  return { details, isLoaded: isFollowed && !isRequesting, isOutOfReach };
}

/** The logic of one opening of the note popup. */
export function useTaskNote(taskId: string | null) {
  const dispatch = useDispatch<AppDispatch>();
  const { details, isLoaded, isOutOfReach } = useDetails(taskId);
  const [draft, setDraft] = useState<NoteDraft | null>(null);
  const [isSaving, setSaving] = useState(false);
  const note = details?.note ?? '';

  /** Null stands for a note that was not changed. */
  async function save(html: string | null) {
    setDraft(null);
    if (html === null || !taskId) return;
    const { longNote, shortNote } = getNoteForms(html);
    const fields = details ? { note: longNote } : { note: longNote, taskId };
    setSaving(true);
    const hasPassed = await dispatch(addOrUpdateTaskDetail(details?.id ?? null, fields, taskId, shortNote));
    // A new note has an id that is not known here, and comes with its short form on the task.
    const path = details ? `taskDetails/${details.id}` : `tasks/${taskId}`;
    const isKept = hasPassed && (await dispatch(isWriteKept(path)));
    setSaving(false);
    if (!isKept) setDraft({ html: longNote ?? '', isUnsaved: true });
  }

  return {
    note,
    draft,
    // An edit that started now would start from the wrong note, and overwrite the right one.
    isLoading: !isLoaded || isSaving,
    isOutOfReach,
    edit: () => setDraft({ html: sanitizeHtml(note), isUnsaved: false }),
    /** Goes on from what was typed. */
    resume: (html: string) => setDraft({ html: sanitizeHtml(html), isUnsaved: true }),
    cancel: () => setDraft(null),
    save,
  };
}
