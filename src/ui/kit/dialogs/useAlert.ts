import { Logger } from '@/core/logging/logger';
import { showAlert } from './alerts';

type Action = (() => void) | undefined;

const trace = (builder: string) => Logger.consoleLog('called', 'useAlert', builder);

const builders = {
  createSingleButtonAlert(
    title: string,
    message: string | undefined,
    text: string,
    action: Action,
    cancelable = false,
  ): void {
    trace('createSingleButtonAlert');
    // Back can't leave what has only one answer, such as a sign-out that must be.
    const onDismiss = cancelable ? undefined : action;
    showAlert({ title, message, buttons: [{ text, onPress: action }], cancelable, onDismiss });
  },

  /** The first button is the cancelling one, whatever it says. */
  createTwoButtonAlert(
    title: string,
    message: string | undefined,
    text1: string,
    action1: Action,
    text2: string,
    action2: Action,
    cancelable = false,
  ): void {
    trace('createTwoButtonAlert');
    const buttons = [
      { text: text1, onPress: action1, style: 'cancel' },
      { text: text2, onPress: action2 },
    ] as const;
    showAlert({ title, message, buttons, cancelable });
  },

  /** The first button is the cancelling one, whatever it says. */
  createThreeButtonAlert(
    title: string,
    message: string | undefined,
    text1: string,
    action1: Action,
    text2: string,
    action2: Action,
    text3: string,
    action3: Action,
    cancelable = false,
  ): void {
    trace('createThreeButtonAlert');
    const buttons = [
      { text: text1, onPress: action1, style: 'cancel' },
      { text: text2, onPress: action2 },
      { text: text3, onPress: action3 },
    ] as const;
    showAlert({ title, message, buttons, cancelable });
  },
};

export const useAlert = () => builders;
