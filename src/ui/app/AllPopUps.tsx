import { AlertPopUp } from '@/ui/shell/feedback/AlertPopUp';
import { ZTSnackbars } from '@/ui/shell/feedback/ZTSnackbars';
import { AppStateListener } from '@/ui/shell/frame/AppStateListener';
import { KeyboardManager } from '@/ui/shell/frame/KeyboardManager';

/** In the order in which they lie over each other where popups are drawn over the screen. */
const popUps = { KeyboardManager, ZTSnackbars, AppStateListener, AlertPopUp };

/** Everything that follows the store from any screen. Opening a popup is only a change of its entry there. */
export function AllPopUps() {
  return Object.entries(popUps).map(([name, PopUp]) => <PopUp key={name} />);
}
