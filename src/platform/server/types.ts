export interface ServerRequest {
  readonly method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** The whole address, host and query included. */
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
  /** Sent as JSON; no body when absent. */
  readonly body?: unknown;
  /** Milliseconds until the request fails with "timeout of …". */
  readonly timeout: number;
  readonly responseType?: 'json' | 'bytes';
}

export interface ServerResponse {
  readonly status: number;
  /** The answer's JSON, its text when it is no JSON, or its raw bytes when they were asked for. */
  readonly data: unknown;
}

/** A request without a success status. Without `response` the server did not answer. */
export interface ServerFailure extends Error {
  readonly response?: ServerResponse;
}

export interface Server {
  /**
   * Resolves for a success status (200 to 299), unless a web page has answered in the server's place, and rejects
   * with a `ServerFailure` otherwise. Its text
   * is "Network Error" without a connection and begins with "timeout of" when the time ran out.
   */
  send(request: ServerRequest): Promise<ServerResponse>;
}
