import { BASE_URL } from '@/core/shared/configuration';
import type { Server, ServerRequest, ServerResponse } from '@/platform/server/types';

/** Milliseconds. Planning a full calendar can take minutes. */
export const DEFAULT_TIMEOUT = 300_000;

export interface RestRequest extends Pick<ServerRequest, 'method' | 'body' | 'responseType'> {
  /** Relative to the base address, query included. */
  readonly path: string;
  readonly baseURL?: string;
  readonly timeout?: number;
}

/** Yields the signed-in user's ID token, or no value when nobody is signed in. */
export type TokenGetter = () => Promise<string | null | undefined> | null | undefined;

let server: Server | undefined;

/** `start` hands the server in once, before the first request. */
export function connect(newServer: Server): void {
  server = newServer;
}

/** For the one request that goes out without the client's settings. */
export async function sendDirectly(request: ServerRequest): Promise<ServerResponse> {
  if (!server) throw new Error('The REST client is not connected to a server.');
  return server.send(request);
}

/** The HTTP client. A request takes these settings as they stand when it is sent. */
export const INSTANCE = {
  baseURL: BASE_URL,
  timeout: DEFAULT_TIMEOUT,
  headers: {} as Readonly<Record<string, string>>,
  request({ path, method, body, responseType }: RestRequest): Promise<ServerResponse> {
    const { baseURL, timeout, headers } = this;
    return sendDirectly({ method, url: baseURL + path, headers, body, timeout, responseType });
  },
};

/** Sets every setting anew, so that no request takes over one of the request before it. */
export function send(token: string | null | undefined, request: RestRequest): Promise<ServerResponse> {
  INSTANCE.headers = { Authorization: `Bearer ${token ?? ''}` };
  INSTANCE.baseURL = request.baseURL ?? BASE_URL;
  INSTANCE.timeout = request.timeout ?? DEFAULT_TIMEOUT;
  return INSTANCE.request(request);
}
