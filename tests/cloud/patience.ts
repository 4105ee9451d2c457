import { vi } from 'vitest';

const { waitFor } = vi;
/** A server on a busy machine takes longer than the embedded database, for which the flows are written. */
vi.waitFor = (check, options) =>
  waitFor(check, { ...(typeof options === 'object' && options), timeout: 20_000 });
