import { expect, test } from 'vitest';
import { AlertMessages } from '@/core/rest/messages';
import type { ErrorRecord } from '@/core/store/state';
import { useErrorProcessor } from './useErrorProcessor';

const offlineAlert = [`alert: ${AlertMessages.sdkInternetConnectionProblems} [CLOSE]`];
const oldSignIn = { code: 'auth/requires-recent-login', message: 'Sign in again.' };
const weakPassword = { code: 'auth/weak-password', message: 'Too short.' };

interface Case {
  readonly record: ErrorRecord;
  readonly online: readonly string[];
  /** The same as online where it is left out. */
  readonly offline?: readonly string[];
}

test.each<Case>([
  {
    record: { type: 'FATAL_ERROR', error: { message: 'No rights.' } },
    online: ['alert: No rights. [CLOSE]', 'cleared'],
    offline: offlineAlert,
  },
  {
    record: { type: 'FATAL_ERROR', error: { message: '', error: 'Refused.' } },
    online: ['alert: Refused. [CLOSE]', 'cleared'],
    offline: offlineAlert,
  },
  {
    record: { type: 'FATAL_ERROR', error: { message: oldSignIn } },
    online: ['alert: Sign in again. [Sign out]', 'cleared'],
    offline: offlineAlert,
  },
  {
    record: { type: 'FATAL_ERROR', error: { message: weakPassword } },
    online: ['alert: Too short. [CLOSE]', 'cleared'],
    offline: offlineAlert,
  },
  { record: { type: 'EXTERNAL_CALENDAR_ERROR', error: { message: 'x' } }, online: [], offline: offlineAlert },
  {
    record: { type: 'LOGICAL_ERROR', error: { message: 'It is completed.' } },
    online: ['alert: It is completed. [CLOSE]', 'cleared'],
  },
  { record: { type: 'WARING', error: { message: 'Late.' } }, online: ['toast: Late.', 'cleared'] },
  { record: { type: 'INFO', error: { message: 'Saved.' } }, online: ['toast: Saved.', 'cleared'] },
  { record: { type: 'FATAL_ERROR', error: null }, online: ['cleared'] },
  { record: { error: { message: 'Odd.' } }, online: ['alert: Odd. [CLOSE]', 'cleared'] },
])('$record gives $online', ({ record, online, offline = online }) => {
  const process = (isOnline: boolean) => {
    const outcome: string[] = [];
    const { processErrors } = useErrorProcessor({
      online: isOnline,
      setError: () => outcome.push('cleared'),
      toggleSnackbar: ({ message }) => outcome.push(`toast: ${message}`),
      createSingleButtonAlert: (_title, message, button) => outcome.push(`alert: ${message} [${button}]`),
      logout: () => {},
    });
    processErrors(record);
    return outcome;
  };
  expect(process(true)).toEqual(online);
  expect(process(false)).toEqual(offline);
});
