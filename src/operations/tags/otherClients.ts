import type { Tag } from '@/core/documents';
import { getFirestoreDataByCollection } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { Operation } from '@/core/store/operation';
import { createUpdateObject } from '@/model/changes/changes';
import { applyDeleteTagOnRelatedTasks } from '@/model/tasks/relatedTasks';
import { writeChanges } from '@/operations/frame';
import { countOfRelatedTasksForTag } from '@/queries/relatedTasks';

/** What an editor starts a new tag from. */
export const getEmptyTag = (id: string, name = 'Untitled') => ({ id, name, isNew: true });

export const updateTag =
  (id: string, changes: Partial<Tag>): Operation =>
  (dispatch, getState) => {
    const original = { ...getFirestoreDataByCollection(getState(), collections.TAGS)[id], id };
    const tags = { [id]: createUpdateObject<Tag>(original, changes, 'UPDATE') };
    dispatch(writeChanges({ tags }, { successType: 'UPDATE_TAG_SUCCESS', errorType: 'UPDATE_TAG_ERROR' }));
  };

/** Also takes the tag from the tasks that carry it. */
export const deleteTag =
  (tag: Tag): Operation =>
  (dispatch, getState) => {
    const tags = { [tag.id]: createUpdateObject(tag, {}, 'DELETE') };
    const tasks = applyDeleteTagOnRelatedTasks(getState(), tag);
    dispatch(
      writeChanges({ tasks, tags }, { successType: 'DELETE_TAG_SUCCESS', errorType: 'DELETE_TAG_ERROR' }),
    );
  };

/** Null for a tag that isn't loaded. */
export const countOfTagRelatedTasks =
  (id: string): Operation<number | null> =>
  (_dispatch, getState) => {
    const tag = getFirestoreDataByCollection(getState(), collections.TAGS)[id];
    return tag ? countOfRelatedTasksForTag(tag, getState()) : null;
  };
