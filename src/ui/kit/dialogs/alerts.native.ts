import { Alert } from 'react-native';
import type { AlertRequest } from './types';

export function showAlert({ title, message, buttons, cancelable, onDismiss }: AlertRequest): void {
  Alert.alert(title, message, [...buttons], { cancelable, onDismiss });
}
