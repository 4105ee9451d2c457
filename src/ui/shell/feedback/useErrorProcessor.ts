import { AlertMessages } from '@/core/rest/messages';
import type { ErrorRecord, SnackbarArgs } from '@/core/store/state';
import { isObject } from '@/core/utils';
import { MessageType } from '@/core/vocabulary';
import type { useAlert } from '@/ui/kit/dialogs';

interface ErrorProcessorInputs extends Pick<ReturnType<typeof useAlert>, 'createSingleButtonAlert'> {
  readonly online: boolean;
  readonly setError: (error: null) => void;
  readonly toggleSnackbar: (args: SnackbarArgs) => void;
  readonly logout: () => void;
}

/** Brings an error record to the user, and takes it out of the store once it has been dealt with. */
export function useErrorProcessor(inputs: ErrorProcessorInputs) {
  const { online, setError, toggleSnackbar, createSingleButtonAlert, logout } = inputs;

  const showAlert = (message: string, button = 'CLOSE', onPress?: () => void) =>
    createSingleButtonAlert('', message, button, onPress, false);

  function processErrors({ error, type }: ErrorRecord): void {
    const isNotice = type === MessageType.INFO || type === MessageType.WARING;
    const isOfCalendar = type === MessageType.EXTERNAL_CALENDAR_ERROR;
    // What our own rules refuse would be refused online, too.
    const isOwnRefusal = type === MessageType.LOGICAL_ERROR;

    if (error && type && !isNotice && !isOwnRefusal && !online) {
      showAlert(AlertMessages.sdkInternetConnectionProblems);
      return;
    }
    if (error && isNotice) toggleSnackbar({ message: getText(error.message) });
    else if (error && !isOfCalendar) {
      // The accounts service changes an account only for someone who has signed in lately.
      if (getCode(error.message) === 'auth/requires-recent-login') {
        showAlert(getText(error.message), 'Sign out', logout);
      } else {
        showAlert(getText(error.message) || getText(error.error));
      }
    }
    if (!isOfCalendar) setError(null);
  }

  return { processErrors };
}

/** A failure of the accounts service stands as a whole where others have their text. */
function getText(message: unknown): string {
  const text = isObject(message) && 'message' in message ? message.message : message;
  return typeof text === 'string' ? text : '';
}

const getCode = (message: unknown) => (isObject(message) && 'code' in message ? message.code : undefined);
