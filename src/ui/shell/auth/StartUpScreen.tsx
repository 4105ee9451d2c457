import { LargeLogo } from '@/ui/kit/pictures';
import { navigate } from '@/ui/shell/navigation/reference';
import { AuthButton, HaveAccountButton } from './AuthButton';
import { AuthPage, FreeSpace } from './AuthPage';
import { AuthScreens } from './authScreens';

export function StartUpScreen() {
  return (
    <AuthPage>
      <FreeSpace>
        <LargeLogo />
      </FreeSpace>
      <AuthButton label="Continue" onPress={() => navigate(AuthScreens.AppDescriber)} />
      <HaveAccountButton />
    </AuthPage>
  );
}
