import { useEffect } from 'react';
import { useDispatch } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import type { AppDispatch } from '@/core/store/operation';
import type { Shortcut } from '@/platform/shortcuts/types';
import { isIOS } from '@/ui/kit/interactions';
import { usePlatform } from '@/ui/kit/platform';
import { openQuickAddFromOutside } from './openQuickAdd';

const addTask: Shortcut = {
  id: 'Add',
  title: 'Add Task',
  subtitle: 'Quick Add Task',
  icon: isIOS() ? 'add' : 'baseline_add_black_18dp',
  params: { url: 'app://addTask' },
};

const log = (error: unknown) => Logger.consoleLog(String(error));

/** Offers "Add Task" on the home screen, and opens quick add when it is picked. */
export function QuickActionShortcuts(): null {
  const { shortcuts } = usePlatform();
  const dispatch = useDispatch<AppDispatch>();

  useEffect(() => {
    function open(shortcut: Shortcut | null) {
      if (shortcut) dispatch(openQuickAddFromOutside());
    }
    shortcuts.setItems([addTask]).catch(log);
    shortcuts.getInitialShortcut().then(open, log);
    shortcuts.isSupported().then((isSupported) => {
      if (!isSupported) Logger.consoleLog('Device does not support 3D Touch or 3D Touch is disabled.');
    }, log);
    return shortcuts.subscribe(open);
  }, [shortcuts, dispatch]);
  return null;
}
