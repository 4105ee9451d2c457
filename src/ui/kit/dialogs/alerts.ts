import { dialogs } from './queue';
import type { AlertRequest } from './types';

/** Alerts of the browser are the app's own: React Native's are an empty function there. */
export function showAlert(alert: AlertRequest): void {
  dialogs.add({ kind: 'alert', alert });
}
