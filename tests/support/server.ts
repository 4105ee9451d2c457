import { connect } from '@/core/rest/client';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Accounts, AccountUser } from '@/platform/accounts/types';
import type { DeviceInfo } from '@/platform/device/types';
import type { ServerRequest, ServerResponse } from '@/platform/server/types';

const phone: DeviceInfo = {
  os: 'android',
  systemVersion: '14',
  bundleId: 'app.zentimo.mobile',
  version: '3.3.12',
  buildNumber: '3.3.1148',
  deviceType: 'PHONE',
  brand: 'Acme',
  model: 'One',
  isEmulator: false,
};

const ann: AccountUser = {
  uid: 'ann',
  email: 'ann@example.com',
  displayName: null,
  photoURL: null,
  getIdToken: async () => 'token-of-ann',
};

/** For tests: a phone, by default with Ann signed in, and a server that keeps the requests it gets. */
export function connectTestServer({
  user = ann as AccountUser | null,
  device = {} as Partial<DeviceInfo>,
} = {}) {
  const sent: ServerRequest[] = [];
  const server = {
    /** Without the log records. */
    getRequests: () => sent.filter(({ url }) => !url.includes('/logs/')),
    /** The log records once all of them have arrived. */
    async getRecords(): Promise<Record<string, unknown>[]> {
      await new Promise((resolve) => setTimeout(resolve));
      return sent
        .filter(({ url }) => url.includes('/logs/'))
        .map(({ body }) => JSON.parse(JSON.stringify(body)));
    },
    answer: async (_request: ServerRequest): Promise<ServerResponse> => ({ status: 200, data: {} }),
  };
  connect({
    send(request) {
      sent.push(request);
      return request.url.includes('/logs/')
        ? Promise.resolve({ status: 200, data: {} })
        : server.answer(request);
    },
  });
  ShareCodeValues.loggingTools = {
    device: 'MOBILE',
    Platform: phone,
    DeviceInfo: { ...phone, ...device },
    getFirebase: () => ({
      auth: () => ({ currentUser: user }) as Accounts,
      analytics() {
        throw new Error('Nothing is measured here.');
      },
      files() {
        throw new Error('No files are kept here.');
      },
    }),
  };
  return server;
}

/** How the HTTP client reports a refusal: with the request's headers and body, which must not be logged. */
export function refuse(status: number, data: unknown) {
  return async (request: ServerRequest): Promise<ServerResponse> => {
    const response = { status, data, config: request };
    throw Object.assign(new Error(`Request failed with status code ${status}`), {
      response,
      config: request,
    });
  };
}
