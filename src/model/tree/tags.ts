import type { Tag, Task } from '@/core/documents';

/** A task that carries its tags' names and colours besides their ids. */
export interface TaggedTask extends Task {
  readonly tags?: Readonly<Record<string, Pick<Tag, 'name' | 'color'>>>;
}

export const assignTagToTask = (task: TaggedTask, { id, name, color }: Tag): TaggedTask => ({
  ...task,
  tags: { ...task.tags, [id]: { name, color } },
  tagIds: [...(task.tagIds ?? []), id],
});

export function unAssignTagFromTask(task: TaggedTask, { id }: Tag): TaggedTask {
  const { [id]: _removed, ...tags } = task.tags ?? {};
  return { ...task, tags, tagIds: (task.tagIds ?? []).filter((tagId) => tagId !== id) };
}
