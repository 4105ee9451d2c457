import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import type { Task, TaskDetails } from '@/core/documents';
import { AlertMessages } from '@/core/rest/messages';
import { getOpenTaskDetail } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { RootState, TaskState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { type ChangeSet, type Changes, createUpdateObject } from '@/model/changes/changes';
import { getNewItem } from '@/model/changes/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { reflectTaskChangesOnRelatedEvents } from '@/model/events/taskChanges';
import { fetchLongNote } from '@/model/tasks/longNotes';
import { afterLoading, type MaybeId, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import type { Documents } from '@/platform/documents/types';
import { find } from '@/queries/tasks';
import { checkTaskPlansAndFixInconsistency } from './housekeeping';
import { holdsAll } from './updates';

interface NoteFields {
  /** HTML. */
  readonly note?: string | null;
  readonly taskId?: string;
}

/** Saves the long note, and on the task the short one that stands for it. The database knows which document it is. */
export const addOrUpdateTaskDetail = (
  _detailsId: MaybeId,
  fields: NoteFields,
  taskId: string,
  shortNote: string | null,
): Operation<Promise<boolean>> =>
  afterLoading(
    'CREATE_TASK_DETAIL_ERROR',
    (state, documents) =>
      fetchLongNote(documents, find(taskId, state) ?? { id: taskId }, state.firebase.auth.uid ?? ''),
    (stored) => saveNote(stored, fields, taskId, shortNote),
  );

const saveNote =
  (
    stored: readonly TaskDetails[] | undefined,
    fields: NoteFields,
    taskId: string,
    shortNote: string | null,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const outcome = reportAs('CREATE_TASK_DETAIL', [taskId]);
    const task = find(taskId, state);
    if (!task) return dispatch(writeChanges({ error: ServiceMessages.errorItemIsGone }, outcome));
    // A second one beside it would hide what the first one says.
    if (!stored) return dispatch(writeChanges({ error: AlertMessages.offlineMessage }, outcome));
    const [newest, ...leftOver] = stored;
    if (newest && holdsAll(newest, fields)) return true;
    const changes: ChangeSet = newest
      ? {
          events: reflectTaskChangesOnRelatedEvents(state, taskId, { shortNote }),
          taskDetails: replaceNote(newest, leftOver, fields),
        }
      : { taskDetails: addNote(state, getFirestore(), { ...fields, taskId }) };
    return dispatch(writeChanges({ ...changes, tasks: changeTask(task, fields, shortNote) }, outcome));
  };

const replaceNote = (
  newest: TaskDetails,
  leftOver: readonly TaskDetails[],
  fields: NoteFields,
): Changes<TaskDetails> => ({
  ...Object.fromEntries(leftOver.map((each) => [each.id, createUpdateObject(each, {}, 'DELETE')])),
  [newest.id]: createUpdateObject<TaskDetails>(newest, { ...fields }, 'UPDATE'),
});

function addNote(state: RootState, documents: Documents, fields: NoteFields): Changes<TaskDetails> {
  const id = documents.newId();
  const details = getNewItem({ ...fields, id }, state.firebase.auth.uid, documents.now());
  return { [id]: createUpdateObject<TaskDetails>({ id }, details, 'ADD') };
}

/** By the digest the server sees whether a captured task's note has to go back to where it came from. */
function changeTask(task: Task, { note }: NoteFields, shortNote: string | null): Changes<Task> {
  const changes: Partial<Task> = {
    ...(task.shortNote !== shortNote && { shortNote }),
    ...(task.captureType === 'ASANA' && { noteDigest: bytesToHex(sha256(utf8ToBytes(note ?? ''))) }),
  };
  return isObjectEmpty(changes) ? {} : { [task.id]: createUpdateObject(task, changes, 'UPDATE') };
}

export const showTaskDetail = (taskPropsForDetailSnippet: TaskState['taskPropsForDetailSnippet']) => ({
  type: ActionType.SHOW_TASK_DETAIL,
  payload: { taskPropsForDetailSnippet },
});

export const openTaskDetail =
  (taskId: string): Operation =>
  (dispatch) => {
    dispatch(checkTaskPlansAndFixInconsistency(taskId));
    dispatch(showTaskDetail({ id: taskId }));
  };

/** A popup that closes after another task's detail was opened leaves that one open. */
export const closeTaskDetail =
  (taskId: MaybeId): Operation =>
  (dispatch, getState) => {
    if (taskId && getOpenTaskDetail(getState()).id === taskId) dispatch(showTaskDetail({}));
  };
