import { CommonActions, createNavigationContainerRef, type ParamListBase } from '@react-navigation/native';
import { findSection, getSectionForScreen, type Section } from './sections';

/** What the screens of this app are opened with. */
export interface RouteParams {
  readonly initialRouteName?: string;
  readonly taskId?: string;
  readonly filterId?: string;
  readonly eventId?: string;
  readonly rootId?: string;
  readonly email?: string;
  readonly isToday?: boolean;
  readonly isAdvancedFilter?: boolean;
  readonly isEditMode?: boolean;
  readonly isTrash?: boolean;
}

/** Bound to whichever container is mounted: the drawer's, or the sign-in screens'. */
export const navigationRef = createNavigationContainerRef<ParamListBase>();

/** Shows a route from anywhere in the app; does nothing while no container is mounted. */
export function navigate(name: string, params?: RouteParams): void {
  if (!navigationRef.isReady()) return;
  const root = navigationRef.getRootState();
  if (!root) return;
  const shownSection = root.routes[root.index]?.name ?? '';
  const route = root.routeNames.some(findSection)
    ? getSectionRoute(name, params, shownSection)
    : { name, params };
  openRoute(route);
}

/** Shows a route of the outermost navigator: a section and a stack's screen may share a name. */
export function openRoute({ name, params }: { readonly name: string; readonly params?: object }): void {
  if (!navigationRef.isReady()) return;
  const action = CommonActions.navigate(name, params, { pop: true });
  navigationRef.dispatch({ ...action, target: navigationRef.getRootState()?.key });
}

export function goBack(): void {
  if (navigationRef.isReady() && navigationRef.canGoBack()) navigationRef.goBack();
}

/** Turns a section or a screen inside one into the drawer's route that shows it. */
function getSectionRoute(name: string, params: RouteParams | undefined, shownSection: string) {
  const target = findSection(name);
  if (target) return { name, params: getSectionParams(target.section, params) };
  const section = getSectionForScreen(name, shownSection);
  // An entry that the stack holds already is reused, and the screen below a new one stays reachable.
  return section
    ? { name: section, params: { screen: name, params, pop: true, merge: true, initial: false } }
    : { name, params };
}

/** Whatever a section showed when it was left, its name in the menu leads to its own screen. */
const getSectionParams = ({ firstScreen }: Section, params: RouteParams | undefined) =>
  firstScreen ? { screen: firstScreen, params, pop: true } : params;

export function getNavigation() {
  return navigationRef.isReady() ? navigationRef : undefined;
}

/** The innermost screen being shown. */
export function getNavigationRoute() {
  return getNavigation()?.getCurrentRoute();
}

export function getNavigationRouteName(): string | undefined {
  return getNavigationRoute()?.name;
}

export function getFlatListParamsValue(
  params: Pick<RouteParams, 'isToday' | 'isAdvancedFilter' | 'taskId' | 'filterId'>,
): RouteParams {
  const { isToday = false, isAdvancedFilter = false, taskId, filterId } = params;
  return { isToday, isAdvancedFilter, taskId, filterId };
}
