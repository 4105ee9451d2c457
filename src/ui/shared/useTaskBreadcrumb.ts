import { shallowEqual, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getRootNodeId } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { createBreadCrumbs } from '@/queries/tasks';

/** The tasks above a task, from the root down, and their names as one path. The root shows itself. */
export function useTaskBreadcrumb(task: Task | null | undefined, showLastItem = false) {
  const breadcrumb = useSelector((state: RootState): readonly Task[] => {
    const isRoot = task?.id === getRootNodeId(state);
    if (!task || !(isRoot || task.ancestors?.length)) return noItems;
    const above = createBreadCrumbs(task.parent, state);
    return isRoot || showLastItem ? [...above, task] : above;
  }, shallowEqual);
  return { breadcrumb, path: breadcrumb.map(({ name }) => name ?? '').join(' > ') };
}
