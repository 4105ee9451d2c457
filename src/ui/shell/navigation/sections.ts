import { AppScreens } from '@/core/vocabulary';

export interface Section {
  /** The stack's first screen; the settings are a single screen. */
  readonly firstScreen?: AppScreens;
  /** Exists only while it is shown, and starts from its first screen each time. */
  readonly isGated: boolean;
}

/** The drawer's sections in the order in which it declares them. */
export const sections: Readonly<Partial<Record<AppScreens, Section>>> = {
  [AppScreens.TODAY_STACK]: { firstScreen: AppScreens.TODAY, isGated: false },
  [AppScreens.INBOX_PAGE_SCREEN_STACK]: { firstScreen: AppScreens.TASK_TREE_SCREEN, isGated: true },
  [AppScreens.OUTLINE_STACK]: { firstScreen: AppScreens.TASK_TREE_SCREEN, isGated: true },
  [AppScreens.TASK_TREE_SCREEN]: { firstScreen: AppScreens.TASK_TREE_SCREEN, isGated: true },
  [AppScreens.CALENDAR_SCREEN_STACK]: { firstScreen: AppScreens.CALENDAR_SCREEN, isGated: true },
  [AppScreens.TRASH_STACK]: { firstScreen: AppScreens.TRASH, isGated: false },
  [AppScreens.SETTINGS]: { isGated: true },
  [AppScreens.SUGGESTIONS_STACK]: { firstScreen: AppScreens.SUGGESTIONS, isGated: false },
};

const inEveryStack: readonly AppScreens[] = [
  AppScreens.TASK_TREE_SCREEN,
  AppScreens.ADVANCE_FILTER,
  AppScreens.CALENDAR_SCREEN,
];

/** The screens of the stack that begins with the given one, in the order of their declaration. */
export function getScreensOfStack(firstScreen: AppScreens | undefined): readonly AppScreens[] {
  return firstScreen && !inEveryStack.includes(firstScreen) ? [firstScreen, ...inEveryStack] : inEveryStack;
}

/** Where a stack's screen opens while no open section holds it. */
const homes: Readonly<Partial<Record<AppScreens, AppScreens>>> = {
  [AppScreens.TODAY]: AppScreens.TODAY_STACK,
  [AppScreens.TRASH]: AppScreens.TRASH_STACK,
  [AppScreens.SUGGESTIONS]: AppScreens.SUGGESTIONS_STACK,
  [AppScreens.CALENDAR_SCREEN]: AppScreens.CALENDAR_SCREEN_STACK,
  [AppScreens.ADVANCE_FILTER]: AppScreens.OUTLINE_STACK,
};

/** The section that shows a stack's screen: the one being shown when it holds that screen, else its home. */
export function getSectionForScreen(screen: string, shownSection: string): AppScreens | undefined {
  const shown = findSection(shownSection);
  if (shown?.section.firstScreen && holds(shown.section.firstScreen, screen)) return shown.name;
  return Object.entries(homes).find(([name]) => name === screen)?.[1];
}

export function findSection(name: string): { name: AppScreens; section: Section } | undefined {
  const known = Object.values(AppScreens).find((screen) => screen === name);
  const section = known && sections[known];
  return section && { name: known, section };
}

function holds(firstScreen: AppScreens, screen: string): boolean {
  return getScreensOfStack(firstScreen).some((name) => name === screen);
}

/** The section on which the app opens for a start page of the settings. */
export function getInitialSection(startPage: string | null): AppScreens {
  if (startPage === AppScreens.TASK_TREE_SCREEN) return AppScreens.OUTLINE_STACK;
  return findSection(`${startPage}Stack`)?.name ?? AppScreens.TODAY_STACK;
}
