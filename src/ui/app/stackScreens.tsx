import type { ComponentType } from 'react';
import { AppScreens } from '@/core/vocabulary';
import { SectionScreen } from '@/ui/lists/SectionScreen';
import { TodayScreen } from '@/ui/lists/TodayScreen';

/** What each screen of the section stacks shows. */
const stackScreens: Readonly<Partial<Record<AppScreens, ComponentType>>> = {
  [AppScreens.TODAY]: TodayScreen,
  [AppScreens.TRASH]: SectionScreen,
  [AppScreens.SUGGESTIONS]: SectionScreen,
  [AppScreens.TASK_TREE_SCREEN]: SectionScreen,
  [AppScreens.ADVANCE_FILTER]: SectionScreen,
  [AppScreens.CALENDAR_SCREEN]: SectionScreen,
};

export function getStackScreen(name: string): ComponentType | undefined {
  return Object.entries(stackScreens).find(([screen]) => screen === name)?.[1];
}
