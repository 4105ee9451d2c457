import { DrawerActions, NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { memo, useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { isTaskStatusBarActive } from '@/core/getters/toggleFilter';
import { openPopUp } from '@/core/popups/operations';
import { getIsMultiSelectionMode, getLastFilter, getSelectedData, getToggleFilter } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { AppScreens, ViewFilter } from '@/core/vocabulary';
import { endSelection } from '@/operations/selection/end';
import { useBackButton } from '@/ui/kit/backButton';
import {
  BackArrowButton,
  FilterButton,
  SCREEN_HEADER_HEIGHT,
  SearchButton,
} from '@/ui/kit/buttons/headerButtons';
import { claimKeyboard } from '@/ui/kit/fields';
import { HamburgerIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { getContrast } from '@/ui/kit/theme/getContrast';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { PopUpHeader, type PopUpHeaderProps } from '@/ui/shell/popups/PopUpHeader';
import { HeaderMessageBars } from './HeaderMessageBars';

/** Their lists name what they show themselves. */
const screensWithoutTitle: readonly string[] = [
  AppScreens.TASK_TREE_SCREEN,
  AppScreens.CALENDAR_SCREEN,
  AppScreens.ADVANCE_FILTER,
];

/** The views that the quick filter's choice on plans narrows. The others list planned work only, or suggest plans. */
const filteredViews: readonly ViewFilter[] = [ViewFilter.TREE, ViewFilter.TRASH, ViewFilter.INBOX];

interface ScreenHeaderProps extends PopUpHeaderProps {
  readonly hasSearch?: boolean;
}

/** The bar at the top of every main screen, which becomes the selection bar while tasks are being selected. */
export const ScreenHeader = memo(function ScreenHeader({ hasSearch = true, ...others }: ScreenHeaderProps) {
  const { palette } = useTheme();
  const isSelecting = useSelector(getIsMultiSelectionMode);
  const isFilterActive = isTaskStatusBarActive(useSelector(getToggleFilter));
  const screen = useContext(NavigationRouteContext)?.name;
  // The settings leave the view of the list they were opened from.
  const isFilteredView = filteredViews.includes(useSelector(getLastFilter)) && screen !== AppScreens.SETTINGS;
  const backgroundColor = others.backgroundColor ?? palette.primaryShade6.main;
  // The selection bar is white on every screen.
  const color = isSelecting ? palette.primaryShade1.main : getContrast(others.backgroundColor);
  return (
    <>
      <PopUpHeader
        isScreenHeader
        leftComponent={
          isSelecting ? <EndSelectionButton /> : <DrawerButton color={color} background={backgroundColor} />
        }
        centerComponent={
          isSelecting ? <SelectionCount color={color} /> : <Title title={others.title} color={color} />
        }
        rightComponent={<Buttons hasSearch={hasSearch} isFilterActive={isFilterActive} color={color} />}
        {...others}
        backgroundColor={isSelecting ? palette.appLayerBackground2.main : backgroundColor}
      />
      <HeaderMessageBars
        show={isFilteredView && isFilterActive}
        message={isFilteredView ? 'Your list is filtered' : undefined}
      />
    </>
  );
});

function DrawerButton({ color, background }: { readonly color?: string; readonly background: string }) {
  const navigation = useContext(NavigationContext);
  return (
    <TouchableWrapper
      role="button"
      aria-label="Open navigation"
      hasHitSlop
      underlayColor={background}
      onPress={() => navigation?.dispatch(DrawerActions.toggleDrawer())}
      style={[styles.part, styles.drawerButton, { backgroundColor: background }]}
    >
      <HamburgerIcon color={color} />
    </TouchableWrapper>
  );
}

function EndSelectionButton() {
  const dispatch = useDispatch<AppDispatch>();
  const end = () => dispatch(endSelection());
  useBackButton(end);
  return (
    <View style={styles.part}>
      <BackArrowButton marginLeft={20} onPress={end} />
    </View>
  );
}

function Title({ title, color = '#fff' }: { readonly title?: string; readonly color?: string }) {
  const { typography } = useTheme();
  const routeName = useContext(NavigationRouteContext)?.name ?? '';
  const text = title ?? (screensWithoutTitle.includes(routeName) ? '' : routeName);
  return (
    <View style={[styles.part, styles.title]}>
      {text !== '' && (
        <Text role="heading" numberOfLines={1} style={[typography.boldAg20px, { color }]}>
          {text}
        </Text>
      )}
    </View>
  );
}

function SelectionCount({ color }: { readonly color?: string }) {
  const { typography } = useTheme();
  const { length } = useSelector(getSelectedData);
  return (
    <View style={[styles.part, styles.title]}>
      <Text role="status" style={[typography.normal16px, { color }]}>
        {length} items selected
      </Text>
    </View>
  );
}

interface ButtonsProps {
  readonly hasSearch: boolean;
  readonly isFilterActive: boolean;
  readonly color?: string;
}

function Buttons({ hasSearch, isFilterActive, color }: ButtonsProps) {
  const dispatch = useDispatch<AppDispatch>();
  function search() {
    claimKeyboard();
    dispatch(openPopUp('ADVANCE_FILTER'));
  }
  return (
    <View style={[styles.part, styles.buttons]}>
      <FilterButton
        isFilterActive={isFilterActive}
        color={color}
        onPress={() => dispatch(openPopUp('FILTER_TASKS'))}
      />
      {hasSearch && <SearchButton color={color} onPress={search} />}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { height: SCREEN_HEADER_HEIGHT, justifyContent: 'center' },
  // Its touch area reaches into the gap before the title.
  drawerButton: { paddingHorizontal: 24, marginRight: -24 },
  title: { flexGrow: 1, flexShrink: 1, minWidth: 90, marginLeft: 32 },
  buttons: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', paddingRight: 23.5 },
});
