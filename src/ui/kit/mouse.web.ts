/** The control that a press at this place is for. */
const findControl = (target: EventTarget | null) =>
  target instanceof Element
    ? target.closest('[tabindex]:not([aria-disabled="true"]), button, input, a')
    : null;

let pointer: string | undefined;
let pressed: EventTarget | null = null;
let isElsewhere = false;

function press(event: PointerEvent): void {
  pointer = event.pointerType;
  pressed = event.target;
  isElsewhere = false;
}

/** The gesture package captures the pointer, so that the browser would click what was pressed wherever it is let go. */
function letGo({ pointerType, clientX, clientY }: PointerEvent): void {
  if (pointerType === 'touch') return;
  isElsewhere = findControl(document.elementFromPoint(clientX, clientY)) !== findControl(pressed);
  // A click comes at once. One that a screen reader makes later has no press before it.
  setTimeout(() => {
    isElsewhere = false;
  });
}

window.addEventListener('pointerdown', press, true);
window.addEventListener('pointerup', letGo, true);

/** Whether the mouse is just being let go beside what it had pressed. */
export const hasSlippedOff = (): boolean => isElsewhere;

/** Whether keys are those of a real keyboard. A finger that has opened a field raises one on the screen. */
export const isAtDesk = (): boolean => pointer !== 'touch' || window.matchMedia('(pointer: fine)').matches;
