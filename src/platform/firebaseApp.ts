/*
 * Opens the Firebase app in the browser from the given project settings.
 */
import { type FirebaseApp, type FirebaseOptions, initializeApp } from 'firebase/app';

export type CloudApp = FirebaseApp;

export function openCloudApp(project: FirebaseOptions): CloudApp {
  return initializeApp(project);
}
