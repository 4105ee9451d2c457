import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import { noEntries } from '@/core/getters/field';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { isDeepEqual } from '@/core/utils';
import { getTaskPropsForDetailSnippet } from '@/model/views/taskDetail';
import { find } from '@/queries/tasks';

/** Works it out anew only once a document has arrived, and keeps the object where that changes nothing. */
export function createDetailReader(taskId: string | null | undefined, isMultiSelect = false) {
  let sources: readonly unknown[] = [];
  let detail: DetailSnippetProps = noEntries;
  return (state: RootState): DetailSnippetProps => {
    const { firestore, taskReducer } = state;
    const present = [firestore.data, taskReducer.rootAndInboxList, getUser(state)];
    if (present.every((source, place) => source === sources[place])) return detail;
    sources = present;
    // A task that is deleted meanwhile stays on screen as it was.
    if (!taskId || !find(taskId, state)) return detail;
    const next = getTaskPropsForDetailSnippet(taskId, state, null, null, isMultiSelect);
    if (!isDeepEqual(next, detail)) detail = next;
    return detail;
  };
}

/** What holds for a task, for the screens that show and edit its settings: an empty record until it is there. */
export const useTaskDetail = (taskId: string | null | undefined, isMultiSelect?: boolean) =>
  useSelector(useMemo(() => createDetailReader(taskId, isMultiSelect), [taskId, isMultiSelect]));
