import { getNavigation, getNavigationRoute, type RouteParams } from './reference';

/** A screen's own parameters come before those that its section was opened with. */
function getParam<Name extends keyof RouteParams>(name: Name): RouteParams[Name] {
  const root = getNavigation()?.getRootState();
  const ofSection: RouteParams | undefined = root?.routes[root.index]?.params;
  const ofScreen: RouteParams | undefined = getNavigationRoute()?.params;
  return ofScreen?.[name] ?? ofSection?.[name];
}

export const getNavigationTaskId = () => getParam('taskId');
export const getNavigationFilterId = () => getParam('filterId');
export const getNavigationIsEditMode = () => getParam('isEditMode') ?? false;
export const getNavigationIsToday = () => getParam('isToday') ?? false;
export const getNavigationIsTrash = () => getParam('isTrash') ?? false;
export const getNavigationIsAdvancedFilter = () => getParam('isAdvancedFilter') ?? false;
