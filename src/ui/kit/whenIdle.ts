/** For browsers that don't tell when they are idle. */
const IDLE_DELAY = 1000;
/** A browser may never report an idle moment. */
const LONGEST_WAIT = 10_000;

/** Runs the action once the app is idle. What comes back calls it off. */
export function whenIdle(action: () => void): () => void {
  if (typeof requestIdleCallback === 'function') {
    const request = requestIdleCallback(action, { timeout: LONGEST_WAIT });
    return () => cancelIdleCallback(request);
  }
  const timer = setTimeout(action, IDLE_DELAY);
  return () => clearTimeout(timer);
}
