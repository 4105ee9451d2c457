/*
 * Works out the open task detail anew from the state and the documents that have just arrived, and
 * returns it as a part of the listener's payload.
 */
import type { Plan, Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListenerPayload } from '@/core/store/actions';
import type { RootState } from '@/core/store/state';
import { isDeepEqual } from '@/core/utils';
import { getTaskPropsForDetailSnippet } from '@/model/views/taskDetail';
import { attempt } from './listen';

/** The open task detail as the arrived documents make it. */
export function refreshDetailSnippet(
  state: RootState,
  arrived: { readonly task?: Task; readonly plans?: readonly Plan[] },
): Pick<ListenerPayload, 'taskPropsForDetailSnippet'> {
  const { taskPropsForDetailSnippet: shown } = state.taskReducer;
  const { id } = shown;
  // No task is open, so there is nothing to work out.
  if (!id) return {};
  const isMultiSelect = id === ShareCodeValues.taskIdOfFakeTaskInMultiSelect;
  const next = attempt('taskPropsForDetailSnippet', () =>
    getTaskPropsForDetailSnippet(id, state, arrived.task, arrived.plans, isMultiSelect),
  );
  // An empty result leaves the shown object in place when nothing differs or no new one came
  // about.
  return !next || isDeepEqual(next, shown) ? {} : { taskPropsForDetailSnippet: next };
}
