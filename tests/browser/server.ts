import { resolve } from 'node:path';
import type { TestProject } from 'vitest/node';
import { serve } from '../../scripts/serve.mjs';

declare module 'vitest' {
  export interface ProvidedContext {
    address: string;
  }
}

/** Serves the built app to the tests on a port that is free. */
export default async function setup(project: TestProject) {
  const server = await serve(process.env.WEB_BUILD ?? resolve(import.meta.dirname, '../../dist/web'), 0);
  const address = server.address();
  if (!address || typeof address === 'string') throw new Error('The server has no port.');
  project.provide('address', `http://localhost:${address.port}`);
  return () => server.close();
}
