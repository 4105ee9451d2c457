import { createDrawerNavigator, useDrawerStatus } from '@react-navigation/drawer';
import { DrawerActions, type RouteProp, useIsFocused, useNavigation } from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { LOGO_BG_COLOR_2022 } from '@/core/colors';
import { AppScreens } from '@/core/vocabulary';
import { useBackButton } from '@/ui/kit/backButton';
import { useInert } from '@/ui/kit/useInert';
import { Setting } from '@/ui/lists/settings/Setting';
import { FocusedScreen } from '@/ui/shell/navigation/FocusedScreen';
import type { RouteParams } from '@/ui/shell/navigation/reference';
import { findSection, getInitialSection, sections } from '@/ui/shell/navigation/sections';
import { CustomDrawerContent } from './drawer/CustomDrawerContent';
import { FloatingAddButton } from './FloatingAddButton';
import { SectionStackNavigator } from './SectionStackNavigator';

const Drawer = createDrawerNavigator();
const drawerWidth = 317;
/** What the open drawer leaves of a narrow screen, to close it with. */
const stripWidth = 40;

interface SectionProps {
  route: RouteProp<Record<string, RouteParams | undefined>>;
}

function GatedSection(props: SectionProps) {
  return useIsFocused() ? <SectionStackNavigator {...props} /> : null;
}

function SettingsSection() {
  return <FocusedScreen component={Setting} />;
}

function getComponent(name: string) {
  if (name === AppScreens.SETTINGS) return SettingsSection;
  return findSection(name)?.section.isGated ? GatedSection : SectionStackNavigator;
}

/** Holds a section, out of reach while it is hidden or the drawer is open. */
function Scene({ children }: { readonly children: ReactNode }) {
  const isDrawerClosed = useDrawerStatus() === 'closed';
  const isFocused = useIsFocused();
  const scene = useInert(!isFocused || !isDrawerClosed);
  const navigation = useNavigation();
  // The open drawer takes a back press before the screen beside it does.
  useBackButton(
    isFocused && !isDrawerClosed
      ? () => {
          navigation.dispatch(DrawerActions.closeDrawer());
          return true;
        }
      : null,
  );
  return (
    <View ref={scene} tabIndex={-1} role="main" style={styles.scene}>
      {children}
      {isFocused && <FloatingAddButton />}
    </View>
  );
}

/** The signed-in app: a drawer of sections. The start page counts when the drawer is created. */
export function MainDrawerNavigator({ appOpeningStartPage }: { appOpeningStartPage: string | null }) {
  const [initialSection] = useState(() => getInitialSection(appOpeningStartPage));
  const { width } = useWindowDimensions();
  return (
    <Drawer.Navigator
      initialRouteName={initialSection}
      // Back leads to the section from which a link or a task has led here.
      backBehavior="history"
      screenLayout={({ children }) => <Scene>{children}</Scene>}
      drawerContent={(props) => <CustomDrawerContent {...props} />}
      screenOptions={{
        headerShown: false,
        drawerType: 'back',
        drawerStyle: { width: Math.min(drawerWidth, width - stripWidth) },
        sceneStyle: { backgroundColor: LOGO_BG_COLOR_2022 },
      }}
    >
      {Object.entries(sections).map(([name, { firstScreen }]) => (
        <Drawer.Screen
          key={name}
          name={name}
          component={getComponent(name)}
          initialParams={firstScreen && { initialRouteName: firstScreen }}
        />
      ))}
    </Drawer.Navigator>
  );
}

const styles = StyleSheet.create({ scene: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 } });
