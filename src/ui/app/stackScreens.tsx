import type { ComponentType } from 'react';
import { AppScreens } from '@/core/vocabulary';
import { CalendarContainer } from '@/ui/calendar/agenda/CalendarContainer';
import { SuggestionContainer } from '@/ui/calendar/suggestions/SuggestionContainer';
import { ZtFlatListContainer, ZtFlatListMode } from '@/ui/lists/flat/ZtFlatListContainer';
import { TaskTree } from '@/ui/lists/tree/TaskTree';

/** What each screen of the section stacks shows. */
const stackScreens: Readonly<Partial<Record<AppScreens, ComponentType>>> = {
  [AppScreens.TODAY]: () => <ZtFlatListContainer mode={ZtFlatListMode.IS_TODAY} />,
  [AppScreens.TRASH]: () => <ZtFlatListContainer mode={ZtFlatListMode.IS_TRASH} />,
  [AppScreens.SUGGESTIONS]: SuggestionContainer,
  [AppScreens.TASK_TREE_SCREEN]: TaskTree,
  [AppScreens.ADVANCE_FILTER]: () => <ZtFlatListContainer mode={ZtFlatListMode.AdvancedFilter} />,
  [AppScreens.CALENDAR_SCREEN]: CalendarContainer,
};

export function getStackScreen(name: string): ComponentType | undefined {
  return Object.entries(stackScreens).find(([screen]) => screen === name)?.[1];
}
