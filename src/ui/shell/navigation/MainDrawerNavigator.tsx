import { createDrawerNavigator } from '@react-navigation/drawer';
import { type RouteProp, useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { LOGO_BG_COLOR_2022 } from '@/core/colors';
import { AppScreens } from '@/core/vocabulary';
import { Setting } from '@/ui/lists/settings/Setting';
import { CustomDrawerContent } from '@/ui/shell/drawer/CustomDrawerContent';
import { FocusedScreen } from './FocusedScreen';
import type { RouteParams } from './reference';
import { SectionStackNavigator } from './SectionStackNavigator';
import { findSection, getInitialSection, sections } from './sections';

const Drawer = createDrawerNavigator();
const drawerWidth = 317;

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

/** The signed-in app: a drawer of sections. The start page counts when the drawer is created. */
export function MainDrawerNavigator({ appOpeningStartPage }: { appOpeningStartPage: string | null }) {
  const [initialSection] = useState(() => getInitialSection(appOpeningStartPage));
  return (
    <Drawer.Navigator
      initialRouteName={initialSection}
      drawerContent={(props) => <CustomDrawerContent {...props} />}
      screenOptions={{
        headerShown: false,
        drawerType: 'back',
        drawerStyle: { width: drawerWidth },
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
