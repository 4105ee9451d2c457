import AsyncStorage from '@react-native-async-storage/async-storage';
import { File, Paths } from 'expo-file-system';
import { Platform } from 'react-native';
import { keepValues, type TextStore } from './keepValues';
import type { ValueStorage } from './types';

export function createDeviceStorage(): ValueStorage {
  // Android's key-value storage refuses texts of more than a few megabytes.
  return keepValues(Platform.OS === 'android' ? files : AsyncStorage);
}

const fileOf = (key: string) => new File(Paths.document, `${encodeURIComponent(key)}.json`);
const newFileOf = (key: string) => new File(Paths.document, `${encodeURIComponent(key)}.new`);

/** A file is replaced by a complete one, so that no interruption leaves half a text behind. */
const files: TextStore = {
  async getItem(key) {
    // Only the new file is left when the app ended just before its move.
    const file = [fileOf(key), newFileOf(key)].find((candidate) => candidate.exists);
    return file ? file.text() : null;
  },
  async setItem(key, text) {
    const file = newFileOf(key);
    file.write(text);
    file.moveSync(fileOf(key), { overwrite: true });
  },
  async removeItem(key) {
    for (const file of [newFileOf(key), fileOf(key)]) if (file.exists) file.delete();
  },
};
