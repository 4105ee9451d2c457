/*
 * Fills one drawer section with a stack whose screens are chosen by the section's first screen.
 * The route's name finds the section, and each screen's name finds its component when it is drawn.
 */
import type { RouteProp } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { useSelector } from 'react-redux';
import { AppColors } from '@/core/colors';
import { getShareCodeValuesInboxNode } from '@/core/shared/accessors';
import { AppScreens } from '@/core/vocabulary';
import { FocusedScreen } from '@/ui/shell/navigation/FocusedScreen';
import type { RouteParams } from '@/ui/shell/navigation/reference';
import { findSection, getScreensOfStack } from '@/ui/shell/navigation/sections';
import { getStackOptions } from '@/ui/shell/navigation/stackOptions';
import { getStackScreen } from './stackScreens';

/**
 * Made once at module level, since a new navigator on each render would remount the stack and lose
 * its history.
 */
const Stack = createStackNavigator();

type SectionRoute = RouteProp<Record<string, RouteParams | undefined>>;

/**
 * Serves every screen of the stack, and draws nothing for a name without a component.
 */
function GatedScreen({ route }: { route: SectionRoute }) {
  const component = getStackScreen(route.name);
  return component ? <FocusedScreen component={component} /> : null;
}

/** The stack of screens that fills a section of the drawer. */
export function SectionStackNavigator({ route }: { route: SectionRoute }) {
  const isInbox = route.name === AppScreens.INBOX_PAGE_SCREEN_STACK;
  // Read again on every change of the store, because the user document brings it.
  const inboxId = useSelector(() => (isInbox ? getShareCodeValuesInboxNode() : undefined));
  const firstScreen = findSection(route.name)?.section.firstScreen;
  // The stack waits for the id, because initial params count only when a screen's route is
  // created; an id that came later would not reach it.
  if (isInbox && !inboxId) return null;

  return (
    <Stack.Navigator initialRouteName={firstScreen} screenOptions={getStackOptions(AppColors.logoColor)}>
      {getScreensOfStack(firstScreen).map((name) => (
        <Stack.Screen
          key={name}
          name={name}
          component={GatedScreen}
          initialParams={isInbox && name === AppScreens.TASK_TREE_SCREEN ? { taskId: inboxId } : undefined}
        />
      ))}
    </Stack.Navigator>
  );
}
