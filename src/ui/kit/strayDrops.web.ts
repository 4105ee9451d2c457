const isField = (target: EventTarget | null) =>
  target instanceof HTMLElement && (target.isContentEditable || target.matches('input, textarea'));

/** A browser opens whatever is dropped where nothing takes it, often in the place of the app. */
function refuse(event: DragEvent): void {
  const { dataTransfer, target, defaultPrevented } = event;
  // The note editor takes what it can.
  if (defaultPrevented || (isField(target) && !dataTransfer?.types.includes('Files'))) return;
  event.preventDefault();
  if (dataTransfer) dataTransfer.dropEffect = 'none';
}

window.addEventListener('dragover', refuse);
window.addEventListener('drop', refuse);
