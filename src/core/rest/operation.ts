import { Logger } from '@/core/logging/logger';
import type { ServerResponse } from '@/platform/server/types';
import { type RestRequest, send, type TokenGetter } from './client';
import { type CalendarAccount, getResponseErrorMessage, type RequestFailure } from './messages';

export type RestOperation<Args extends unknown[], Result = ServerResponse> = (
  getToken: TokenGetter,
  ...args: Args
) => Promise<Result>;

interface FailureDetails<Args extends unknown[]> {
  /** The name of a log record that precedes the one every failure gets. */
  readonly failureName?: string;
  /** The external calendar whose kind decides the text of a failure. */
  readonly account?: (...args: Args) => CalendarAccount;
}

/**
 * One endpoint, asked on behalf of the signed-in user. The service selects the text of a failure; without
 * one the operation rejects with the failure as it is.
 */
export function operation<Args extends unknown[]>(
  service: string | null,
  getRequest: (...args: Args) => RestRequest,
  { failureName, account }: FailureDetails<Args> = {},
): RestOperation<Args> {
  return async (getToken, ...args) => {
    const token = await getToken();
    const ask = () => send(token, getRequest(...args));
    return service === null ? ask() : explained(service, ask, failureName, account?.(...args));
  };
}

/** Turns the rejection of a request into one that the user can read. */
export async function explained(
  service: string,
  ask: () => Promise<ServerResponse>,
  failureName?: string,
  account?: CalendarAccount,
): Promise<ServerResponse> {
  try {
    return await ask();
  } catch (error) {
    const failure: RequestFailure = error instanceof Error ? error : new Error(String(error));
    if (failureName) Logger.logError(service, null, failureName, failure);
    throw getResponseErrorMessage(account ? Object.assign(failure, { account }) : failure, service);
  }
}

/** An operation whose callers get more than the server's response. */
export function changed<Args extends unknown[], Result>(
  run: RestOperation<Args>,
  change: (response: ServerResponse, ...args: Args) => Result,
): RestOperation<Args, Result> {
  return async (getToken, ...args) => change(await run(getToken, ...args), ...args);
}
