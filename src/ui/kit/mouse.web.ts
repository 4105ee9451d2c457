let pointer: string | undefined;

function press(event: PointerEvent): void {
  pointer = event.pointerType;
}

window.addEventListener('pointerdown', press, true);

/** Whether keys are those of a real keyboard. A finger that has opened a field raises one on the screen. */
export const isAtDesk = (): boolean => pointer !== 'touch' || window.matchMedia('(pointer: fine)').matches;
