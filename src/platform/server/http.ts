import type { Server, ServerFailure, ServerRequest, ServerResponse } from './types';

class RequestFailure extends Error implements ServerFailure {
  constructor(
    message: string,
    readonly response?: ServerResponse,
    options?: { cause: unknown },
  ) {
    super(message, options);
  }
}

/** A hotel's network sends one, or a web server at an address that was mistaken for the service's. */
const webPage = /^\s*<(!doctype html|html)\b/i;
const webPageText =
  'A web page has answered in place of the server. Your network may ask you to sign in, or this app was built with a wrong address.';

/** The real server, reached over the network. */
export function createHttpServer(): Server {
  return { send };
}

async function send(request: ServerRequest): Promise<ServerResponse> {
  const body = request.body === undefined ? undefined : JSON.stringify(request.body);
  const headers =
    body === undefined ? request.headers : { 'Content-Type': 'application/json', ...request.headers };
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), request.timeout);
  let response: ServerResponse;
  let ok: boolean;
  try {
    const answer = await fetch(request.url, { method: request.method, headers, body, signal: abort.signal });
    ok = answer.ok;
    // A refusal explains itself in words, whatever was asked for.
    const data = request.responseType === 'bytes' && ok ? await readBytes(answer) : await readJson(answer);
    response = { status: answer.status, data };
  } catch (cause) {
    const timedOut = abort.signal.aborted;
    const message = timedOut ? `timeout of ${request.timeout}ms exceeded` : 'Network Error';
    throw new RequestFailure(message, undefined, { cause });
  } finally {
    clearTimeout(timer);
  }
  if (ok && typeof response.data === 'string' && webPage.test(response.data)) {
    throw new RequestFailure(webPageText);
  }
  if (!ok) throw new RequestFailure(`Request failed with status code ${response.status}`, response);
  return response;
}

async function readBytes(answer: Response): Promise<Uint8Array> {
  return new Uint8Array(await answer.arrayBuffer());
}

async function readJson(answer: Response): Promise<unknown> {
  const text = await answer.text();
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
