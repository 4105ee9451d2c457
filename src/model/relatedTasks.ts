import type { Tag, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import { getRelatedTaskForTag } from '@/queries/relatedTasks';
import { type Changes, createUpdateObject } from './changes';

/** What deleting a tag does to the tasks that carry it. Subtasks don't take tags over, so it ends there. */
export const applyDeleteTagOnRelatedTasks = (state: RootState, { id }: Tag): Changes<Task> =>
  Object.fromEntries(
    getRelatedTaskForTag(id, state).map((task) => {
      const tagIds = (task.tagIds ?? noItems).filter((tagId) => tagId !== id);
      return [task.id, createUpdateObject<Task>(task, { tagIds }, 'UPDATE')];
    }),
  );
