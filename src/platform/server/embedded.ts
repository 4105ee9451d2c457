import type { ServerAccess } from '@/platform/documents/embedded/types';
import { type Route, type Routes, routes } from './embeddedRoutes';
import type { Server, ServerRequest, ServerResponse } from './types';

export interface EmbeddedServerOptions {
  readonly documents: ServerAccess;
  readonly getOwnerOfToken: (token: string) => string | null;
  readonly isOnline: () => boolean;
  /** Whether registrations succeed, as they do where e-mail can be sent. */
  readonly sendsEmail: () => boolean;
  /** Laid over the built-in ones. */
  readonly routes?: Routes;
}

/** The REST server inside the app. */
export function createEmbeddedServer(options: EmbeddedServerOptions): Server {
  return {
    async send(request) {
      if (!options.isOnline()) throw new Error('Network Error');
      const response = await answer(request, options);
      if (response.status >= 200 && response.status < 300) return response;
      throw Object.assign(new Error(`Request failed with status code ${response.status}`), { response });
    },
  };
}

/** What follows the host and the path that all endpoints of one host share. */
const address = /^[a-z]+:\/\/[^/]+\/api(?:\/v3)?(\/[^?]*)/i;

async function answer(request: ServerRequest, options: EmbeddedServerOptions): Promise<ServerResponse> {
  const path = request.url.match(address)?.[1];
  const key = `${request.method} ${path}`;
  const route: Route | undefined = options.routes?.[key] ?? routes[key];
  if (!route) return { status: 404, data: { message: 'Not found' } };

  const token = request.headers.Authorization?.replace(/^Bearer /, '') ?? '';
  const userId = options.getOwnerOfToken(token);
  if (!userId && !route.isPublic) return { status: 401, data: { message: 'Unauthorized' } };

  return route.answer({
    userId,
    // Nothing but its JSON reaches a server, and the caller may change the original later.
    body: request.body === undefined ? undefined : JSON.parse(JSON.stringify(request.body)),
    documents: options.documents,
    sendsEmail: options.sendsEmail(),
  });
}
