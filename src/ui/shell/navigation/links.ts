import { AppScreens } from '@/core/vocabulary';
import type { RouteParams } from './reference';

interface LinkedRoute {
  readonly section: AppScreens;
  /** Named for each, because the section may be open on another of its screens. */
  readonly screen: AppScreens;
  readonly params?: RouteParams;
}

interface LinkRow extends LinkedRoute {
  /** A segment that begins with a colon becomes the parameter of that name. */
  readonly path: string;
}

/** The addresses of the web app that this client opens too. */
export const linkingConfig: readonly LinkRow[] = [
  {
    path: '#/app/list/:taskId',
    section: AppScreens.INBOX_PAGE_SCREEN_STACK,
    screen: AppScreens.TASK_TREE_SCREEN,
  },
  {
    path: '#/app/filter/:filterId',
    section: AppScreens.INBOX_PAGE_SCREEN_STACK,
    screen: AppScreens.ADVANCE_FILTER,
    params: { isAdvancedFilter: true },
  },
  {
    path: '#/app/calendar',
    section: AppScreens.CALENDAR_SCREEN_STACK,
    screen: AppScreens.CALENDAR_SCREEN,
  },
  { path: '#/app/agenda/today', section: AppScreens.TODAY_STACK, screen: AppScreens.TODAY },
  { path: '#/app/suggestions', section: AppScreens.SUGGESTIONS_STACK, screen: AppScreens.SUGGESTIONS },
  { path: '#/app/trash', section: AppScreens.TRASH_STACK, screen: AppScreens.TRASH },
];

/** The route an address leads to; no value for an address that is not one of ours. */
export function findLinkedRoute(url: string, prefixes: readonly string[]): LinkedRoute | undefined {
  const prefix = prefixes.find((candidate) => url.startsWith(candidate));
  if (prefix === undefined) return undefined;
  const path = url.slice(prefix.length).replace(/^\//, '').replace(/\?.*$/, '').split('/');
  for (const { path: pattern, section, screen, params } of linkingConfig) {
    const found = matchPath(pattern.split('/'), path);
    if (found) return { section, screen, params: { ...params, ...found } };
  }
  return undefined;
}

function matchPath(pattern: readonly string[], path: readonly string[]): Record<string, string> | undefined {
  if (pattern.length !== path.length) return undefined;
  const params: Record<string, string> = {};
  for (const [index, part] of pattern.entries()) {
    const segment = path[index] ?? '';
    if (part.startsWith(':') && segment !== '') params[part.slice(1)] = segment;
    else if (part !== segment) return undefined;
  }
  return params;
}

/** The drawer's route for a link: its section, opened on the screen that the link names. */
export function getRouteOfLink({ section, screen, params }: LinkedRoute) {
  return { name: section, params: { screen, params, pop: true, merge: true, initial: false } };
}
