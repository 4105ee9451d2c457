import { LOGO_BG_COLOR_2022 } from '@/core/colors';
import { getHeaderColor, getIsUserLogin, getUser, isAllDataLoaded } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { AppScreens } from '@/core/vocabulary';
import { themeLookUp } from '@/ui/kit/theme';
import { getContrast } from '@/ui/kit/theme/getContrast';
import { getNavigationRouteName } from '@/ui/shell/navigation/reference';

/** The outline's screen takes on the colour of the task it is rooted at. */
const getScreenColor = (state: RootState): string | undefined =>
  getNavigationRouteName() === AppScreens.TASK_TREE_SCREEN ? getHeaderColor(state) : undefined;

export const getFrameColor = (state: RootState): string =>
  getScreenColor(state) ?? themeLookUp(getUser(state)?.theme).palette.primaryShade6.main;

/** The sign-in screens and the loading app have a dark bar in the brand's colour. */
const hasBrandBar = (state: RootState): boolean => !getIsUserLogin(state) || !isAllDataLoaded(state);

export const getStatusBarColor = (state: RootState): string =>
  hasBrandBar(state) ? LOGO_BG_COLOR_2022 : getFrameColor(state);

export const getStatusBarStyle = (state: RootState) =>
  !hasBrandBar(state) && getContrast(getScreenColor(state)) === 'black' ? 'dark-content' : 'light-content';
