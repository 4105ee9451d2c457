/*
 * Starts one Firestore emulator on a free port before the tests, provides its address to them, and
 * returns the function that stops it.
 */
import type { TestProject } from 'vitest/node';
import { findFreePort, startFirestore } from './firestore.mjs';

declare module 'vitest' {
  export interface ProvidedContext {
    /** Host and port of the emulator. */
    firestore: string;
  }
}

export default async function setup(project: TestProject) {
  const port = await findFreePort();
  const stop = await startFirestore(port);
  project.provide('firestore', `127.0.0.1:${port}`);
  return stop;
}
