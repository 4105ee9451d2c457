/*
 * Renders the head of the dialog queue as an alert or an action sheet, and the toasts beside it.
 * Closing a dialog removes its entry, which brings up the next, so one shows at a time. With the
 * entry's id as key, none inherits the state of the one before.
 */
import { ActionSheet } from './ActionSheet';
import { AlertDialog } from './AlertDialog';
import { type DialogRequest, dialogs, type Queued, useFirst } from './queue';
import { ToastLayer } from './ToastLayer';
import type { ToastPosition } from './types';

/** Shows the alerts, action sheets and toasts that the platform doesn't show by itself. Mounted once. */
export function DialogHost({ toastPosition = 'bottom' }: { readonly toastPosition?: ToastPosition }) {
  const dialog = useFirst(dialogs);
  return (
    <>
      {dialog && <Dialog key={dialog.id} entry={dialog} />}
      <ToastLayer position={toastPosition} />
    </>
  );
}

function Dialog({ entry }: { readonly entry: Queued<DialogRequest> }) {
  const { request } = entry;
  // Takes out this very entry, whatever has been queued behind it.
  const close = () => dialogs.remove(entry);
  return request.kind === 'alert' ? (
    <AlertDialog alert={request.alert} onClose={close} />
  ) : (
    <ActionSheet sheet={request.sheet} onClose={close} />
  );
}
