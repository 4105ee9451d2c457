import { Alert } from 'react-native';
import type { AlertRequest } from './types';

/** Android has one setting for its back button and for touches beside the alert, and back has to work. */
export function showAlert({ title, message, buttons, onDismiss }: AlertRequest): void {
  Alert.alert(title, message, [...buttons], { cancelable: true, onDismiss });
}
