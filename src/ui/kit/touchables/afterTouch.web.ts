/** What can be pressed in turns: the page, and each popup over it. */
const getLayer = (target: EventTarget | null | undefined) =>
  target instanceof Element ? target.closest('[aria-modal="true"]') : null;

/** The element that the last touch began on, and those around it. */
let touched: readonly EventTarget[] = [];

/**
 * A browser follows each touch up with a mouse's events and a click, for whatever lies under the finger by then. That
 * may be a popup which the touch has opened, or what one that it closed had covered.
 */
function keepInLayer(event: TouchEvent): void {
  const [touch] = event.changedTouches;
  if (!touch || !event.cancelable) return;
  const found = document.elementFromPoint(touch.clientX, touch.clientY);
  if (getLayer(found) !== getLayer(touched[0])) event.preventDefault();
}

/** A touch belongs to the element that it began on. Once that has left the page, nobody else hears of the end. */
function passOn(event: TouchEvent): void {
  const heir = touched.find((target) => target instanceof Node && target.isConnected);
  if (!heir || heir === event.target) return;
  const { type, cancelable, touches, targetTouches, changedTouches } = event;
  const end = new Event(type, { bubbles: true, cancelable });
  if (!heir.dispatchEvent(Object.assign(end, { touches, targetTouches, changedTouches })))
    event.preventDefault();
}

function follow(event: TouchEvent): void {
  touched = event.composedPath();
  for (const type of ['touchend', 'touchcancel'])
    event.target?.addEventListener(type, passOn as EventListener, { passive: false });
}

window.addEventListener('touchstart', follow, { capture: true, passive: true });
// The last to hear of it, when popups have opened and closed.
window.addEventListener('touchend', keepInLayer, { passive: false });
