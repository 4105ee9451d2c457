import { useBackButton } from '@/ui/kit/backButton';
import { navigationRef } from './reference';

/** Leaves the shown screen on a back press that nothing on it has used. For each container once. */
export function useBackToScreen(): void {
  useBackButton((isEscape) => {
    if (isEscape || !navigationRef.isReady() || !navigationRef.canGoBack()) return false;
    navigationRef.goBack();
    return true;
  });
}
