import type { RestRequest } from './client';

type Options = Omit<RestRequest, 'method' | 'path' | 'body'>;

/** Writes an address in which a value can only ever be a value. */
export const at = (texts: TemplateStringsArray, ...values: (string | number)[]): string =>
  String.raw({ raw: texts }, ...values.map((value) => encodeURIComponent(value)));

export const get = (path: string, options?: Options): RestRequest => ({ method: 'GET', path, ...options });

export const post = (path: string, body?: unknown, options?: Options): RestRequest => ({
  method: 'POST',
  path,
  body,
  ...options,
});

export const put = (path: string, body: unknown, options?: Options): RestRequest => ({
  method: 'PUT',
  path,
  body,
  ...options,
});

export const remove = (path: string, options?: Options): RestRequest => ({
  method: 'DELETE',
  path,
  ...options,
});
