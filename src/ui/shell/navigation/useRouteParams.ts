import { NavigationRouteContext } from '@react-navigation/native';
import { useContext } from 'react';
import type { RouteParams } from './reference';

const noParams: RouteParams = {};

/** What the screen around was opened with: another object at each navigation to it. A popup has none. */
export const useRouteParams = (): RouteParams => useContext(NavigationRouteContext)?.params ?? noParams;
