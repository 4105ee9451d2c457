import type { Tag } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { createUpdateObject } from '@/model/changes/changes';
import { getTag } from '@/model/tasks/smartTags';
import { writeChanges } from '@/operations/frame';

/** Answers at once with the tag's id; the store learns of the tag through its listener. */
export const createTag =
  (tag: Partial<Tag>): Operation<string | undefined> =>
  (dispatch, getState, { getFirestore }) => {
    const { id } = tag;
    if (!id) return undefined;
    const { uid = '' } = getState().firebase.auth;
    const fields = getTag(tag, uid, getFirestore().now());
    const tags = { [id]: createUpdateObject<Tag>({ id }, fields, 'ADD') };
    dispatch(writeChanges({ tags }, { successType: 'CREATE_TAG_SUCCESS', errorType: 'CREATE_TAG_ERROR' }));
    return id;
  };
