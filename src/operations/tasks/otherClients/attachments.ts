import type { Attachment } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import { type AttachmentInProgress, ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { isObject } from '@/core/utils';
import { handleResponse } from '@/data/persistence/outcome';
import { persistFireStoreData } from '@/data/persistence/persist';
import {
  AttachmentHost,
  addAttachments,
  generateValidNameOfFileName,
  isFileListed,
  removeAttachment as removeFromTask,
} from '@/model/tasks/attachments';
import type { Files, Upload } from '@/platform/files/types';
import { find } from '@/queries/tasks';

type TaskId = string | null | undefined;

/** What the browser's file picker hands over. */
type PickedFile = Blob & { readonly name: string };

/** Keeps the place of an upload that is listed already. */
function addToInProgressAttachment(taskId: string, upload: AttachmentInProgress): void {
  const { [taskId]: uploads = noItems, ...others } = ShareCodeValues.inProgressAttachments;
  const isListed = uploads.some(({ link }) => link === upload.link);
  const next = isListed
    ? uploads.map((each) => (each.link === upload.link ? upload : each))
    : [...uploads, upload];
  ShareCodeValues.inProgressAttachments = { ...others, [taskId]: next };
}

function removeFromInProgressAttachment(taskId: string, link: string): AttachmentInProgress | undefined {
  const { [taskId]: uploads = noItems, ...others } = ShareCodeValues.inProgressAttachments;
  const rest = uploads.filter((upload) => upload.link !== link);
  ShareCodeValues.inProgressAttachments = rest.length > 0 ? { ...others, [taskId]: rest } : others;
  return uploads.find((upload) => upload.link === link);
}

/** Files of one name can be picked together, from different folders. */
function getFreeLink(uid: string, name: string): string {
  const uploads = Object.values(ShareCodeValues.inProgressAttachments).flat();
  let epoch = Date.now();
  let link = generateValidNameOfFileName(uid, epoch, name);
  while (uploads.some((upload) => upload.link === link)) {
    epoch += 1;
    link = generateValidNameOfFileName(uid, epoch, name);
  }
  return link;
}

/** The file as the task is to list it; no value where the upload failed. */
async function upload(
  getFiles: () => Files,
  taskId: string,
  uid: string,
  file: PickedFile,
): Promise<Attachment | undefined> {
  const { name, size } = file;
  const link = getFreeLink(uid, name);
  const epochTime = Date.now();
  const report = (snapshot: Upload, percentage: number) =>
    addToInProgressAttachment(taskId, { name, link, snapshot, percentage, epochTime });
  try {
    const snapshot = getFiles().upload(link, file, (percentage) => report(snapshot, percentage));
    report(snapshot, 0);
    await snapshot.whenStored;
    return { link, size, attachedAt: epochTime, name, host: AttachmentHost.GS };
  } catch (error) {
    removeFromInProgressAttachment(taskId, link);
    logFailure('addAttachment', 'upload_attachment_failed', error);
    return undefined;
  }
}

/** Uploads the files and lists on the task those that arrived, once the last one has ended. */
export const addAttachment =
  (taskId: TaskId, picked: readonly PickedFile[]): Operation<Promise<void>> =>
  async (_dispatch, getState, { getFirebase, getFirestore }) => {
    const { uid } = getState().firebase.auth;
    const named = picked.filter(({ name }) => name);
    if (!taskId || !uid || named.length === 0 || !find(taskId, getState())) return;
    const attached: Attachment[] = [];
    await Promise.all(
      named.map(async (file) => {
        const attachment = await upload(() => getFirebase().files(), taskId, uid, file);
        if (attachment) attached.push(attachment);
      }),
    );
    // The list may have changed while the files were on their way.
    const task = find(taskId, getState());
    if (task && attached.length > 0 && getState().firebase.auth.uid === uid) {
      persistFireStoreData(getState, getFirestore(), addAttachments(task, attached)).catch(() => {
        // The write has logged why it failed.
      });
    }
    for (const { link = '' } of attached) removeFromInProgressAttachment(taskId, link);
  };

/** The stored file goes last: should the write be refused, the task still lists it. */
export const removeAttachment =
  (taskId: TaskId, attachment: Attachment | null | undefined): Operation =>
  (dispatch, getState, { getFirestore }) => {
    const task = find(taskId, getState());
    if (!task || !attachment?.link) return;
    const changes = removeFromTask(task, attachment);
    const write = changes.tasks ? persistFireStoreData(getState, getFirestore(), changes) : Promise.resolve();
    const { UPDATE_TASK_SUCCESS: successType, UPDATE_TASK_ERROR: errorType } = ActionType;
    if (changes.tasks) dispatch(handleResponse(write, { successType, errorType }));
    write.then(
      () => dispatch(deleteAttachmentFromGoogleStorage(attachment, task.id)),
      () => {},
    );
  };

/** Ends the upload of a file that is still on its way. */
const deleteAttachmentFromGoogleStorage =
  ({ link, host }: Attachment, taskId: string): Operation<Promise<void>> =>
  async (_dispatch, getState, { getFirebase }) => {
    if (!link || host !== AttachmentHost.GS) return;
    const running = ShareCodeValues.inProgressAttachments[taskId]?.find((each) => each.link === link);
    if (running) {
      running.snapshot.cancel();
      return;
    }
    if (isFileListed(getState(), link)) return;
    try {
      await getFirebase().files().delete(link);
    } catch (error) {
      logFailure('deleteAttachmentFromGoogleStorage', 'delete_attachment_failed', error);
    }
  };

/** Null for a task that isn't loaded, and an empty text where there is nothing to open. */
export const getAttachmentDownloadUrl =
  (taskId: TaskId, attachment: Attachment | null | undefined): Operation<Promise<string | null>> =>
  async (_dispatch, getState, { getFirebase }) => {
    if (!attachment || !find(taskId, getState())) return null;
    const { link, host } = attachment;
    if (!link || host !== AttachmentHost.GS) return '';
    try {
      return await getFirebase().files().getDownloadUrl(link);
    } catch (error) {
      logFailure('getAttachmentDownloadUrlFromGoogleStorage', 'get_download_link_failed', error);
      return '';
    }
  };

/** A failure's text can name the file. */
const logFailure = (service: string, name: string, error: unknown): void =>
  Logger.logError(service, null, name, {
    error: isObject(error) && 'code' in error ? error.code : 'failed',
  });
