/*
 * Connects the app to the phone's links through React Native's Linking, both those that come in
 * and those it opens.
 */
import { Linking } from 'react-native';
import type { Links } from './types';

export function createLinks(): Links {
  return {
    getInitialUrl: () => Linking.getInitialURL(),
    subscribe(onUrl) {
      const subscription = Linking.addEventListener('url', ({ url }) => onUrl(url));
      return () => subscription.remove();
    },
    getPageAddress: () => null,
    async openUrl(url) {
      await Linking.openURL(url);
    },
  };
}
