/*
 * Two paths lead from a link to a screen. The link that launched the app becomes the initial state
 * of the navigation container, while links that arrive later are opened through the navigation
 * reference. Both are matched against the same prefixes and turned into a route by the same
 * function.
 */
import { NavigationContainer } from '@react-navigation/native';
import { memo, useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { closeAllPopups } from '@/core/popups/operations';
import { getAppOpeningStartPage } from '@/core/selectors';
import { prefixes } from '@/core/shared/configuration';
import type { AppDispatch } from '@/core/store/operation';
import { LaterPopUps } from '@/ui/app/LaterPopUps';
import { MainDrawerNavigator } from '@/ui/app/MainDrawerNavigator';
import { usePlatform } from '@/ui/kit/platform';
import { OnlineOfflineDetector } from '@/ui/lists/chrome/OnlineOfflineDetector';
import { useDayWatch } from '@/ui/shell/frame/useDayWatch';
import { findLinkedRoute, getRouteOfLink } from '@/ui/shell/navigation/links';
import { navigationRef, openRoute } from '@/ui/shell/navigation/reference';
import { useBackToScreen } from '@/ui/shell/navigation/useBackToScreen';

/** The drawer with its sections, opened where the link that started the app leads. */
export const SignedInApp = memo(function SignedInApp() {
  const { links } = usePlatform();
  const dispatch = useDispatch<AppDispatch>();
  const startPage = useSelector(getAppOpeningStartPage);
  // No value until the device has answered.
  const [launchUrl, setLaunchUrl] = useState<string | null>();

  useEffect(() => {
    // A failed answer counts as no link. Left undefined, it would keep the app blank.
    links.getInitialUrl().then(setLaunchUrl, () => setLaunchUrl(null));
  }, [links]);
  useEffect(
    () =>
      links.subscribe((url) => {
        const linked = findLinkedRoute(url, prefixes);
        if (linked) openRoute(getRouteOfLink(linked));
        // Runs for a link without a matching route too: the screen then stays, but the popups
        // close.
        dispatch(closeAllPopups());
      }),
    [links, dispatch],
  );
  useBackToScreen();
  useDayWatch();

  // The container reads its initial state only when it mounts, so it has to wait for the answer.
  // The hooks stand above this return because their order may not change between renders.
  if (launchUrl === undefined) return null;
  const linked = launchUrl ? findLinkedRoute(launchUrl, prefixes) : undefined;
  return (
    <NavigationContainer
      ref={navigationRef}
      initialState={linked && { routes: [getRouteOfLink(linked)] }}
      documentTitle={{ formatter: () => 'Zentimo' }}
    >
      <MainDrawerNavigator appOpeningStartPage={startPage} />
      <OnlineOfflineDetector />
      <LaterPopUps />
    </NavigationContainer>
  );
});
