import type { Attachment, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import { namesOf } from '@/core/vocabulary';
import { type ChangeSet, createUpdateObject } from '@/model/changes/changes';
import { getTaskList } from '@/queries/tasks';

/** Who keeps an attached file. "GS" is our own file store; the others come from other clients. */
export const AttachmentHost = namesOf('GS', 'DROPBOX', 'GDRIVE');
export type AttachmentHost = keyof typeof AttachmentHost;

/** Of the user's id and the file's name together. */
const LONGEST_NAME = 240;

/** A path of the user's own for a file, which no other upload takes at another time. */
export function generateValidNameOfFileName(uid: string, epoch: number, fileName: string): string {
  const name = fileName.replace(/[[\]*#?/\p{Cc}]+/gu, '-');
  const dot = name.lastIndexOf('.');
  const extension = dot < 0 ? '' : name.slice(dot);
  const base = name.slice(0, name.length - extension.length);
  const room = Math.max(LONGEST_NAME - uid.length - extension.length, 0);
  // Half a character at the cut could not be sent.
  return `${uid}/${base.slice(0, room).replace(/[\uD800-\uDBFF]$/, '')}-${epoch}${extension}`;
}

export const addAttachments = (task: Task, added: readonly Attachment[]): ChangeSet =>
  changeAttachments(task, [...(task.attachments ?? noItems), ...added]);

/** No change where the task doesn't have it. */
export function removeAttachment(task: Task, { link }: Attachment): ChangeSet {
  const { attachments = noItems } = task;
  const others = attachments.filter((attachment) => attachment.link !== link);
  return link && others.length < attachments.length ? changeAttachments(task, others) : {};
}

const changeAttachments = (task: Task, attachments: readonly Attachment[]): ChangeSet => ({
  tasks: { [task.id]: createUpdateObject<Task>(task, { attachments }, 'UPDATE') },
});

/** A duplicated task lists the same files as the one it was made from. */
export const isFileListed = (state: RootState, link: string): boolean =>
  getTaskList(state).some(({ attachments }) => attachments?.some((attachment) => attachment.link === link));
