/** The part of React Native's interaction manager that is needed here. */
interface InteractionScheduler {
  runAfterInteractions(action: () => void): unknown;
}

/**
 * Opens a popup from another one that is closing. iOS shows only one at a time, so there the action waits
 * for the closing animation: callers pass `isIOS` as the test.
 */
export function doTogglePopup(
  test: (() => boolean) | null | undefined,
  scheduler: InteractionScheduler | null | undefined,
  action: () => void,
): void {
  if (scheduler && test?.()) scheduler.runAfterInteractions(action);
  else action();
}
