import type { Plan } from '@/core/documents';
import { CLOUD_FUNCTION_BASE_URL, oauthAuthTokenURL } from '@/core/shared/configuration';
import type { ServerResponse } from '@/platform/server/types';
import { connect, DEFAULT_TIMEOUT, INSTANCE, sendDirectly, type TokenGetter } from './client';
import { sendEventLogToBigQuery, sendUsageLogToBigQuery } from './logEndpoints';
import type { CalendarAccount } from './messages';
import { changed, explained, operation } from './operation';
import { at, get, post, put, remove } from './requests';

type Calendar = Readonly<Record<string, unknown>> & { readonly id: string };
type Values = Readonly<Record<string, unknown>>;

/** The cloud functions have a host of their own. */
const cloud = { baseURL: CLOUD_FUNCTION_BASE_URL };
const deleteTasks = (wanted?: boolean) => (wanted ? '?deleteTask=true' : '');

const nobody = () => null;

const shadowSchedule = operation(
  'reschedule',
  ({ createdAt: _createdAt, ...plan }: Plan, sessionInfo: unknown, taskId?: string | null) =>
    post('/scheduler/shadow', { plan, sessionInfo, taskId }),
  { failureName: 'update_schedule_failed' },
);

const register = operation(
  'registerEmailAndSendInfoEmail',
  (email?: string | null, registerEmail?: boolean) =>
    post('/users/registerEmailAndSendInfoEmail', { email: email ?? undefined, registerEmail }, cloud),
);

/** What tells the server where a new user came from. */
type Origins = [
  referredBy?: string | null,
  utm_source?: string | null,
  utm_medium?: string | null,
  utm_campaign?: string | null,
  utm_term?: string | null,
  utm_content?: string | null,
  ref?: string | null,
];
const originNames = [
  'referredBy',
  'utm_source',
  'utm_medium',
  'utm_campaign',
  'utm_term',
  'utm_content',
  'ref',
];

function getOriginQuery(values: Origins): string {
  const given = originNames.flatMap((name, i) => {
    const value = values[i];
    return value ? [`${name}=${encodeURIComponent(value)}`] : [];
  });
  return given.length > 0 ? `?${given.join('&')}` : '';
}

/**
 * The client's one way to the REST server: an operation for each endpoint. Each takes the getter of the
 * user's ID token and then its own arguments, resolves with the server's response, and rejects with a
 * value whose `message` the user may read.
 */
export const ApiService = {
  INSTANCE,
  connect,

  reschedule: operation('reschedule', () => post('/scheduler/reschedule'), {
    failureName: 'update_schedule_failed',
  }),
  validateData: operation('validateData', () => post('/data/validate/checkSchema')),
  shadowScheduling: async (
    getToken: TokenGetter,
    plan: Plan | null | undefined,
    sessionInfo: unknown,
    taskId?: string | null,
  ): Promise<ServerResponse | undefined> =>
    plan ? shadowSchedule(getToken, plan, sessionInfo, taskId) : undefined,
  /** Rejects with the failure as it is. */
  checkSequenceAndDependenciesValidation: operation(null, () => post('/data/validate/tasks')),

  syncAllCalendarsByCalendarType: operation(
    'syncAllCalendarsByCalendarType',
    (type: string, minutes: number) =>
      post(at`/calendars/accounts/sync?type=${type}`, undefined, { timeout: minutes * 60_000 }),
  ),
  resetInternalEmail: operation('emailReset', () => post('/users/email/reset')),
  fetchCalendar: operation('fetchCalendar', (calendarId: string, account: CalendarAccount) =>
    get(at`/calendars/accounts/${account.id}/calendars/${calendarId}`),
  ),
  deSelectCalendar: changed(
    operation('deSelectCalendar', (calendar: Calendar, account: CalendarAccount) =>
      remove(at`/calendars/accounts/${account.id}/calendars/${calendar.id}`),
    ),
    (response, { id: _id, ...calendar }) => ({ ...response, data: { ...calendar, selected: false } }),
  ),
  getAllCalendarsOfAccount: operation('getAllCalendarsOfAccount', (accountId: string) =>
    get(at`/calendars/accounts/${accountId}/calendars`),
  ),
  saveNewSelectedCalendar: changed(
    operation('saveNewSelectedCalendar', (body: unknown, account: CalendarAccount) =>
      put(at`/calendars/accounts/${account.id}/calendars`, body),
    ),
    (response, _body, account) => ({ ...response, account }),
  ),
  getAllAccounts: operation('getAllAccounts', () => get('/calendars/accounts')),
  connectToExchangeOrICloud: operation(
    'connectToExchangeOrICloud',
    (username: string, password: string, domain: string, type: string) =>
      post('/calendars/accounts', { username, password, domain, type }),
  ),
  getCalendarSessionStatus: operation('getCalendarSessionStatus', (state: string) =>
    get(at`/calendars/session?state=${state}`),
  ),
  calendarStartNewSession: operation('calendarStartNewSession', (state: string, type: string) =>
    post(at`/calendars/session?state=${state}&type=${type}`, {}),
  ),
  deleteCalendarSession: operation('deleteCalendarSession', (state: string) =>
    remove(at`/calendars/session?state=${state}`),
  ),
  disconnectAccount: changed(
    operation('disconnectAccount', (accountId: string) => remove(at`/calendars/accounts/${accountId}/`)),
    (response, id) => ({ ...response, id }),
  ),
  updateCalendarAccountConfig: operation(
    'updateCalendarAccountConfig',
    (account: CalendarAccount, configuration: Values) =>
      post(at`/calendars/accounts/${account.id}/configs`, configuration),
  ),
  externalCalendarSyncEvents: operation(
    'externalCalendarSyncEvents',
    (account: CalendarAccount) => post(at`/calendars/accounts/${account.id}/sync`),
    { failureName: 'Calendar_Syc_Error', account: (account) => account },
  ),
  updateExchangePassword: operation('updateExchangePassword', (password: string, account: CalendarAccount) =>
    post(at`/calendars/accounts/${account.id}/password`, { password }),
  ),
  /** Rejects with `status` 404 for an account without a picture. */
  getCalendarAccountPicture: operation(
    'getCalendarAccountPicture',
    (account: CalendarAccount, size: number) =>
      get(at`/calendars/accounts/${account.id}/photo?size=${size}`, { responseType: 'bytes' }),
  ),
  updateCalendarConfig: operation(
    'updateCalendarConfig',
    (calendar: Calendar, account: CalendarAccount, configuration: Values) =>
      post(at`/calendars/accounts/${account.id}/calendars/${calendar.id}/configs`, configuration),
  ),

  /** Asked before anybody is signed in, so it takes no token getter. */
  oauthAuthToken: (state: string) =>
    explained('oauthAuthToken', () =>
      sendDirectly({ method: 'GET', url: oauthAuthTokenURL(state), headers: {}, timeout: DEFAULT_TIMEOUT }),
    ),
  sendEventLogToBigQuery,

  getAsanaAccount: operation('asanaCall', (id: string) => get(at`/asana/accounts/${id}`, cloud)),
  sendUsageLogToBigQuery,
  getAsanaWorkspaces: operation('asanaCall', (id: string) =>
    get(at`/asana/accounts/${id}/workspaces`, cloud),
  ),
  getAsanaWorkspaceProjects: operation('asanaCall', (id: string, workspaceId: string) =>
    get(at`/asana/accounts/${id}/workspaces/${workspaceId}/projects`, cloud),
  ),
  getAsanaWorkspaceCustomFields: operation('asanaCall', (id: string, workspaceId: string) =>
    get(at`/asana/accounts/${id}/workspaces/${workspaceId}/custom-fields`, cloud),
  ),
  disconnectAsanaAccount: operation('asanaCall', (id: string, withTasks?: boolean) =>
    remove(at`/accounts/${id}` + deleteTasks(withTasks), cloud),
  ),
  updateAsanaConfigs: operation('asanaCall', (id: string, configuration: Values, withTasks?: boolean) =>
    put(at`/asana/accounts/${id}/workspaces` + deleteTasks(withTasks), configuration, cloud),
  ),
  asanaSync: operation('asanaSync', (id: string) =>
    post(at`/asana/accounts/${id}/sync`, { type: 'SYNC', full: true }),
  ),
  asanaStartNewSession: operation('asanaStartNewSession', (state: string) =>
    post(at`/asana/connect?state=${state}`, {}),
  ),
  getAsanaSessionStatus: operation('getAsanaSessionStatus', (state: string) =>
    get(at`/asana/session?state=${state}`),
  ),
  deleteAsanaSession: operation('deleteAsanaSession', (state: string) =>
    remove(at`/asana/session?state=${state}`),
  ),

  migrateDataFromZt: operation('migrateDataFromZt', (email: string) =>
    post('/users/migrateDataFromZt2', { email }, { ...cloud, timeout: 540_000 }),
  ),
  /** Also for people who have no account yet, so it takes no token getter. */
  registerEmailAndSendInfoEmail: (email?: string | null, registerEmail?: boolean) =>
    register(nobody, email, registerEmail),
  initializeUser: operation('initializeUser', (...values: Origins) =>
    post(`/users/initialize${getOriginQuery(values)}`),
  ),
  sendWelcomeEmailAfterSignupWithLink: operation('sendWelcomeEmailAfterSignupWithLink', (email: string) =>
    post('/users/sendWelcomeEmailAfterSignupWithLinked', { email }, cloud),
  ),
  initializeUserAfterLinkedToEmail: operation('initializeUserAfterLinkedToEmail', () =>
    post('/users/initializeUserAfterLinkedToEmail'),
  ),
};
