/*
 * Sets up the stack of sign-in screens, starting at StartUp. The container hands its ref to
 * navigationRef, the one shared with the navigation helpers that the screens import. Route names
 * and components don't match by name: AuthScreens.SignIn shows SignInWrapper, while
 * SignInWithEmail shows SignIn.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { LOGO_BG_COLOR_2022 } from '@/core/colors';
import { navigationRef } from '@/ui/shell/navigation/reference';
import { getStackOptions } from '@/ui/shell/navigation/stackOptions';
import { AppDescriberScreen } from './AppDescriberScreen';
import { AuthScreens } from './authScreens';
import { EmailSentScreen } from './EmailSentScreen';
import { SignIn } from './SignIn';
import { SignInWrapper } from './SignInWrapper';
import { SignUp } from './SignUp';
import { StartUpScreen } from './StartUpScreen';

/**
 * Made once, outside the component: a new navigator on every render would be a new component type,
 * and React would remount the screens and lose their state.
 */
const Stack = createStackNavigator();

/** What people see until they are signed in to an account that is set up. */
export function AuthenticationNavigator() {
  return (
    <NavigationContainer ref={navigationRef} documentTitle={{ formatter: () => 'Zentimo' }}>
      <Stack.Navigator
        initialRouteName={AuthScreens.StartUp}
        screenOptions={getStackOptions(LOGO_BG_COLOR_2022)}
      >
        <Stack.Screen name={AuthScreens.StartUp} component={StartUpScreen} />
        <Stack.Screen name={AuthScreens.SignIn} component={SignInWrapper} />
        <Stack.Screen name={AuthScreens.SignUp} component={SignUp} />
        <Stack.Screen name={AuthScreens.AppDescriber} component={AppDescriberScreen} />
        <Stack.Screen name={AuthScreens.SignInWithEmail} component={SignIn} />
        <Stack.Screen name={AuthScreens.EmailSent} component={EmailSentScreen} />
      </Stack.Navigator>
    </NavigationContainer>
  );
}
