/*
 * Draws the drawer and moves between sections from it. A press on an item navigates, stores the
 * item's id as the selected one and closes the drawer; the stored id then comes back through the
 * selector and highlights the row. The start page sets the first selection. The version footer is
 * drawn at once, while the list above it waits for its own signal.
 */
import { type DrawerContentComponentProps, useDrawerStatus } from '@react-navigation/drawer';
import { type ComponentType, memo, useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import {
  getAppOpeningStartPage,
  getFavoriteTrees,
  getMainLeftPaneSelectedId,
  isTrashEmpty,
} from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { setMainLeftPaneSelectedId } from '@/core/uiState/actions';
import { AppScreens } from '@/core/vocabulary';
import {
  DrawerCalendarIcon,
  DrawerInboxIcon,
  DrawerOutlineIcon,
  DrawerSignOutIcon,
  DrawerSuggestionsIcon,
  DrawerTodayIcon,
  LeftPaneEmptyTrashIcon,
  LeftPaneFavoritesIcon,
  LeftPaneSettingsIcon,
  LeftPaneTrashIcon,
} from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { useInert } from '@/ui/kit/useInert';
import { FavoritesTreeSection } from '@/ui/lists/tree/FavoritesTreeSection';
import { useLeaveAccount } from '@/ui/shell/auth/useLeaveAccount';
import { getFlatListParamsValue, navigate, type RouteParams } from '@/ui/shell/navigation/reference';
import { AppVersion } from './AppVersion';
import { DrawerSectionItem } from './DrawerSectionItem';
import { ExpansionPanel } from './ExpansionPanel';
import { LeftPaneFilterContent } from './LeftPaneFilterContent';
import { UserBand } from './UserBand';
import { useAfterFirstList } from './useAfterFirstList';

/**
 * The place to go and the name to highlight are kept apart, since they can differ: Calendar opens
 * CALENDAR_SCREEN_STACK but is selected as CALENDAR_SCREEN.
 */
interface Item {
  readonly label: string;
  readonly Icon: ComponentType<{ color?: string }>;
  readonly section: AppScreens;
  readonly params?: RouteParams;
  /** The store's name for the selected item. */
  readonly id: AppScreens;
  /** The start page on which the item is selected from the beginning. */
  readonly startPage?: AppScreens;
}

const sectionItems: readonly Item[] = [
  {
    label: 'Inbox',
    Icon: DrawerInboxIcon,
    section: AppScreens.INBOX_PAGE_SCREEN_STACK,
    id: AppScreens.INBOX_PAGE_SCREEN_STACK,
    startPage: AppScreens.INBOX_PAGE_SCREEN,
  },
  {
    label: 'Today',
    Icon: DrawerTodayIcon,
    section: AppScreens.TODAY_STACK,
    params: getFlatListParamsValue({ isToday: true }),
    id: AppScreens.TODAY_STACK,
    startPage: AppScreens.TODAY,
  },
  {
    label: 'Outline',
    Icon: DrawerOutlineIcon,
    section: AppScreens.OUTLINE_STACK,
    id: AppScreens.OUTLINE_STACK,
    startPage: AppScreens.TASK_TREE_SCREEN,
  },
  {
    label: 'Calendar',
    Icon: DrawerCalendarIcon,
    section: AppScreens.CALENDAR_SCREEN_STACK,
    id: AppScreens.CALENDAR_SCREEN,
    startPage: AppScreens.CALENDAR_SCREEN,
  },
  {
    label: 'Suggestions',
    Icon: DrawerSuggestionsIcon,
    section: AppScreens.SUGGESTIONS_STACK,
    id: AppScreens.SUGGESTIONS,
  },
];

/**
 * A function, unlike the list above, because the trash icon depends on whether the trash is empty.
 */
const getToolItems = (hasEmptyTrash: boolean): readonly Item[] => [
  {
    label: 'Deleted tasks',
    Icon: hasEmptyTrash ? LeftPaneEmptyTrashIcon : LeftPaneTrashIcon,
    section: AppScreens.TRASH_STACK,
    id: AppScreens.TRASH,
  },
  { label: 'Settings', Icon: LeftPaneSettingsIcon, section: AppScreens.SETTINGS, id: AppScreens.SETTINGS },
];

/**
 * A component of its own, so that its selector runs only while the panel is expanded:
 * ExpansionPanel doesn't mount its children otherwise.
 */
function Favorites({ navigation }: Pick<DrawerContentComponentProps, 'navigation'>) {
  const dispatch = useDispatch<AppDispatch>();
  // Only the first tree is taken; an empty list leaves it undefined, and nothing is drawn.
  const [tree] = useSelector(getFavoriteTrees);
  const open = useCallback(
    ({ id }: Task) => {
      navigate(AppScreens.TASK_TREE_SCREEN, { taskId: id });
      // The task tree has no item under its own name, so Outline is highlighted for it.
      dispatch(setMainLeftPaneSelectedId(AppScreens.OUTLINE_STACK));
      navigation.closeDrawer();
    },
    [dispatch, navigation],
  );
  return tree ? <FavoritesTreeSection tree={tree} onFavoriteItemPress={open} /> : null;
}

/** What the drawer holds: who is signed in, the sections of the app, and the way out. */
export const CustomDrawerContent = memo(function CustomDrawerContent({
  navigation,
}: DrawerContentComponentProps) {
  const { palette } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const isClosed = useDrawerStatus() === 'closed';
  // Keeps the closed drawer's controls out of reach, as Scene does for the screen while the drawer
  // is open.
  const drawer = useInert(isClosed);
  // Opening the drawer is passed on here too, so the list need not depend on the first list alone.
  const isDrawn = useAfterFirstList(!isClosed);
  const selectedId = useSelector(getMainLeftPaneSelectedId);
  const hasEmptyTrash = useSelector(isTrashEmpty);

  // A start page chosen later counts from the next start on.
  const [startPage] = useState(useSelector(getAppOpeningStartPage));
  // The start page is held in state and doesn't change, so this sets the selection on mount and
  // leaves later choices alone. TODAY, for example, matches the second item and selects
  // TODAY_STACK.
  useEffect(() => {
    const first = sectionItems.find((item) => item.startPage === startPage);
    if (first) dispatch(setMainLeftPaneSelectedId(first.id));
  }, [startPage, dispatch]);

  // Used for the sections and the tools alike. Ids must be unique within each list, as they are
  // also the React keys.
  const renderItem = ({ label, Icon, section, params, id }: Item) => {
    // The highlight follows the store, not the navigator. Code that navigates to another section
    // must therefore set the selected id as well, or the old row stays lit.
    const isSelected = id === selectedId;
    const open = () => {
      navigate(section, params);
      dispatch(setMainLeftPaneSelectedId(id));
      navigation.closeDrawer();
    };
    const color = isSelected ? palette.neutralShare5.main : palette.neutralShare7.main;
    return (
      <DrawerSectionItem
        key={id}
        label={label}
        icon={<Icon color={color} />}
        isSelected={isSelected}
        onPress={open}
      />
    );
  };

  // Signing out goes through the same kind of row but selects nothing and leaves the drawer's
  // state to this handler.
  const leave = useLeaveAccount();

  return (
    <View
      ref={drawer}
      tabIndex={-1}
      role="navigation"
      aria-hidden={isClosed}
      style={[styles.drawer, { backgroundColor: palette.appLayerBackground2.main }]}
    >
      {isDrawn && (
        <ScrollView>
          <UserBand />
          {sectionItems.map(renderItem)}
          <HorizontalDivider />
          <ExpansionPanel
            title="Favorites"
            titleIcon={<LeftPaneFavoritesIcon />}
            expandedKey="ZT_Left_Favorite_Tree"
          >
            <Favorites navigation={navigation} />
          </ExpansionPanel>
          <View style={styles.gap} />
          <LeftPaneFilterContent navigation={navigation} />
          <HorizontalDivider />
          {getToolItems(hasEmptyTrash).map(renderItem)}
          <DrawerSectionItem
            label="Sign Out"
            icon={<DrawerSignOutIcon />}
            isSelected={false}
            onPress={leave}
          />
        </ScrollView>
      )}
      <AppVersion />
    </View>
  );
});

const styles = StyleSheet.create({
  drawer: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
  gap: { height: 19 },
});
