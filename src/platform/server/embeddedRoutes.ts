import type { ServerAccess } from '@/platform/documents/embedded/types';
import type { ServerResponse } from './types';

export interface RouteRequest {
  /** Null only on public routes. */
  readonly userId: string | null;
  readonly body: unknown;
  readonly documents: ServerAccess;
  readonly sendsEmail: boolean;
}

export interface Route {
  /** Answers people who are not signed in, too. */
  readonly isPublic?: boolean;
  readonly answer: (request: RouteRequest) => ServerResponse | Promise<ServerResponse>;
}

/** By method and path, such as "POST /logs/event". */
export type Routes = Readonly<Record<string, Route>>;

const done = (): ServerResponse => ({ status: 200, data: {} });

/** What is neither here nor among the service's own routes answers 404. */
export const routes: Routes = {
  /** The account got its documents when it was opened. */
  'POST /users/initialize': { answer: done },
  'POST /users/registerEmailAndSendInfoEmail': {
    isPublic: true,
    answer: ({ sendsEmail }) =>
      sendsEmail
        ? done()
        : {
            status: 403,
            data: { message: 'No e-mail is sent here. Sign in with any address and password.' },
          },
  },
  /** Nobody reads records here, so none are kept. */
  'POST /logs/event': { answer: done },
  'POST /logs/usage': { isPublic: true, answer: done },
};
