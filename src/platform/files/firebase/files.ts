/*
 * Carries out the app's file operations with Firebase Storage. Whether the project has a bucket is
 * checked once, in openFiles, but a missing one shows as an error only when the returned getter is
 * called.
 */
import type { FirebaseApp } from 'firebase/app';
import { deleteObject, getDownloadURL, getStorage, ref, uploadBytesResumable } from 'firebase/storage';
import type { Files } from '@/platform/files/types';

/** Hands back a getter that fails where the project has no place for files. */
export function openFiles(app: FirebaseApp): () => Files {
  if (!app.options.storageBucket) {
    return () => {
      throw new Error('This project keeps no files.');
    };
  }
  const storage = getStorage(app);
  const files: Files = {
    upload(path, file, onProgress) {
      const task = uploadBytesResumable(ref(storage, path), file);
      // An empty file has a total of 0, and dividing by it would report NaN.
      task.on('state_changed', ({ bytesTransferred, totalBytes }) =>
        onProgress(totalBytes ? (bytesTransferred / totalBytes) * 100 : 0),
      );
      return { whenStored: task.then(() => {}), cancel: () => task.cancel() };
    },
    delete: (path) => deleteObject(ref(storage, path)),
    getDownloadUrl: (path) => getDownloadURL(ref(storage, path)),
  };
  return () => files;
}
