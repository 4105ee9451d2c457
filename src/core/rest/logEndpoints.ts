import { send, type TokenGetter } from './client';

/**
 * The two endpoints that the logger writes to. They log nothing themselves and drop every failure: a
 * record about a record that could not be sent would go on for ever.
 */

/** Sends nothing while nobody is signed in. */
export function sendEventLogToBigQuery(getToken: TokenGetter, record: object): void {
  void post('/logs/event', getToken, record, true);
}

export function sendUsageLogToBigQuery(getToken: TokenGetter, record: object): void {
  void post('/logs/usage', getToken, record, false);
}

async function post(path: string, getToken: TokenGetter, body: object, needsToken: boolean) {
  try {
    const token = await getToken();
    if (token || !needsToken) await send(token, { method: 'POST', path, body });
  } catch {
    // Logging never disturbs what it reports on.
  }
}
