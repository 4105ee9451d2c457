import { useWindowDimensions } from 'react-native';
import { LargeLogo } from '@/ui/kit/pictures';
import { navigate } from '@/ui/shell/navigation/reference';
import { AuthButton, HaveAccountButton } from './AuthButton';
import { AuthPage, FreeSpace } from './AuthPage';
import { AuthScreens } from './authScreens';

/** What stands above and below the logo. */
const heightOfOthers = 234;

export function StartUpScreen() {
  const { height } = useWindowDimensions();
  return (
    <AuthPage>
      <FreeSpace>
        {/* In a low window it leaves room for the buttons, so that nobody has to look for them. */}
        <LargeLogo maxHeight={Math.max(height - heightOfOthers, 100)} />
      </FreeSpace>
      <AuthButton label="Continue" onPress={() => navigate(AuthScreens.AppDescriber)} />
      <HaveAccountButton />
    </AuthPage>
  );
}
