import { Platform } from 'react-native';

/** Animations that are running now. React Native's own manager no longer waits for any. */
let running = 0;
let waiting: readonly (() => void)[] = [];

/** Announces an animation that others wait for. The answer ends it. */
export function beginInteraction(): () => void {
  let isRunning = true;
  running += 1;
  return () => {
    if (!isRunning) return;
    isRunning = false;
    running -= 1;
    if (running > 0) return;
    const actions = waiting;
    waiting = [];
    for (const action of actions) schedule(action);
  };
}

/** The pause lets the pressed control show its feedback first. */
function schedule(action: () => void): void {
  setTimeout(() => {
    if (running > 0) waiting = [...waiting, action];
    else action();
  }, 0);
}

export const interactionScheduler = {
  /** Runs the action once the running touches and animations are over. */
  runAfterInteractions: schedule,
};

/** The test for `doTogglePopup`: only there does a popup have to wait for the one before it. */
export const isIOS = (): boolean => Platform.OS === 'ios';

export const isAndroid = (): boolean => Platform.OS === 'android';
