import { Logger } from '@/core/logging/logger';
import { type MessageType, namesOf } from '@/core/vocabulary';
import type { ServerResponse } from '@/platform/server/types';

export const AlertMessages = {
  REST_PASSWORD_SUCCESS:
    'Please check your email in a few minutes. We have sent you an email to reset your password.',
  MULTIPLE_PARENT_PLAN_ERROR: 'MULTIPLE_PARENT_PLAN_ERROR',
  DATA_INCONSISTENCY: 'DATA_INCONSISTENCY',
  INVALID_START_DATE: 'Start date is invalid!',
  INVALID_END_DATE: 'Completion date is invalid!',
  END_IS_IN_PAST: 'The completion date cannot be in the past!',
  Start_IS_IN_PAST: 'The start date cannot be in the past!',
  INVALID_FUTURE_DATE: 'Please select a date/time in the past.',
  END_IS_BEFORE_START: 'The start time is after the completion time!',
  EQUAL_START_END_DATE: 'The end time must be after the start time.',
  PAST_DATE: 'can not be in the past',
  EXTERNAL_EVENTS_LIMITATIONS: 'This is an event from an external calendar and cannot be changed',
  EXCHANGE_RECONNECT_MESSAGE:
    'We cannot get authentication from your Exchange account. Your password might have changed. Please',
  OCLOUD_RECONNECT_MESSAGE:
    'We cannot get authentication from your iCloud account. Your password might have changed. Please',
  MS_GRAPH_RECONNECT_MASSAGE:
    'It seems like your Office 365 account does not authenticate Zentimo to access your calendar. You may have revoked access to Zentimo in your account. Please',
  GOOGLE_RECONNECT_MASSAGE:
    'It seems like your Google account does not authenticate Zentimo to access your calendar. You may have revoked access to Zentimo in your account. Please',
  CONNECT_TO_CALENDAR_SUCCESS:
    'Almost done! Click on Finish and then continue with your calendar settings below.',
  EMPTY_TIME_MAP_NAME: 'Time Map name cannot be empty.',
  CONNECT_TO_ASANA_SUCCESS: 'Well done! Your asana account is successfully connected.',
  sdkAlertError400:
    "Oops! We're sorry but something went wrong. Please try again or contact Zentimo support.",
  sdkAlertAsanaError403:
    'Looks like you did not accept all the required access privileges that Google offered you to grant to Zentimo. Please disconnect your calendar and connect again. This time, when Google opens a popup window, please carefully read and tick the checkbox required to grant the rights to Zentimo.',
  sdkAlertAsanaError401:
    'It seems like your Asana account does not authenticate Zentimo to access your tasks. You may have revoked access to Zentimo in your account. Please',
  sdkAlertError401: 'The server does not know you any more. Please sign out, and then sign in again.',
  sdkAlertError403: 'You do not have the right to do this.',
  sdkAlertError408:
    'Scheduling process is taking longer than expected. Please check your calendar after a few mins.',
  sdkAlertError409: 'Scheduling is currently in progress. Please try again after a minute.',
  sdkAlertError500:
    'Oops! Something went wrong! A report has been logged and we should fix it within 24 hours.',
  sdkAlertErrorAllOther500: 'Server is busy or unavailable. Please try later.',
  sdkRescheduleAnyOtherError: 'Oops! Something went wrong. Please try again or contact support.',
  sdkInternetConnectionProblems:
    "Cannot connect to the Zentimo server. Please ensure you're online and try again.",
  offlineMessage: "You seem to be offline. Please try again when you're online.",
  fileDownloadNetworkError: 'Network error: we cannot reach our server to download this file.',
} as const;

export const CalendarAccountType = namesOf('GOOGLE', 'EXCHANGE', 'GRAPH', 'ICLOUD');

export interface CalendarAccount {
  readonly id: string;
  /** One of `CalendarAccountType`. */
  readonly type?: string;
}

type AccountKind = Pick<CalendarAccount, 'type'> | null | undefined;

const reconnectMessages: Readonly<Record<string, string>> = {
  EXCHANGE: AlertMessages.EXCHANGE_RECONNECT_MESSAGE,
  ICLOUD: AlertMessages.OCLOUD_RECONNECT_MESSAGE,
  GOOGLE: AlertMessages.GOOGLE_RECONNECT_MASSAGE,
  GRAPH: AlertMessages.MS_GRAPH_RECONNECT_MASSAGE,
};

export const getReconnectMessagePart1 = (account: AccountKind): string =>
  reconnectMessages[account?.type ?? ''] ?? '';

export const getReconnectMessagePart2 = (account: AccountKind): string =>
  account?.type === CalendarAccountType.EXCHANGE || account?.type === CalendarAccountType.ICLOUD
    ? 'update your password and try again.'
    : 'disconnect and re-connect.';

/** A failed request as the HTTP client reports it. */
export interface RequestFailure {
  readonly message?: string;
  readonly response?: ServerResponse;
  /** The external calendar whose request failed. */
  readonly account?: AccountKind;
}

interface MessageRule {
  readonly status: readonly number[] | 'any';
  /** Every service when absent. */
  readonly service?: string;
  readonly onlyIf?: (data: unknown) => boolean;
  /** Without a text the user reads the server's own. */
  readonly text?: string | ((failure: RequestFailure) => string);
}

const otherServerErrors = Array.from({ length: 99 }, (_, i) => 501 + i);

/** The first rule that fits an answer chooses its text. */
const messageRules: readonly MessageRule[] = [
  {
    status: [400],
    service: 'migrateDataFromZt',
    onlyIf: (data) => String(isRecord(data) && data.message).includes('email_in_zt2'),
    text: "We're sorry but we can't find this email in Zentimo version 2. Please contact support.",
  },
  { status: [400, 404], text: AlertMessages.sdkAlertError400 },
  {
    status: [401],
    service: 'externalCalendarSyncEvents',
    text: ({ account }) => `${getReconnectMessagePart1(account)} ${getReconnectMessagePart2(account)}`,
  },
  { status: [401], service: 'asanaCall', text: AlertMessages.sdkAlertAsanaError401 },
  { status: [403], service: 'getAllCalendarsOfAccount', text: AlertMessages.sdkAlertAsanaError403 },
  { status: [408, 504], service: 'reschedule', text: AlertMessages.sdkAlertError408 },
  { status: [409], service: 'reschedule', text: AlertMessages.sdkAlertError409 },
  { status: [409], service: 'migrateDataFromZt', text: 'Data migration in progress...' },
  { status: [401, 403, 408, 409, 504] },
  { status: [500], text: AlertMessages.sdkAlertError500 },
  { status: otherServerErrors, text: AlertMessages.sdkAlertErrorAllOther500 },
  { status: 'any', service: 'reschedule', text: AlertMessages.sdkRescheduleAnyOtherError },
];

/** For an answer that the user should read as the server wrote it, but that has no words. */
const textOfStatus = (status: number): string => {
  switch (status) {
    case 401:
      return AlertMessages.sdkAlertError401;
    case 403:
      return AlertMessages.sdkAlertError403;
    case 408:
    case 409:
    case 504:
      return AlertMessages.sdkAlertErrorAllOther500;
    default:
      return AlertMessages.sdkRescheduleAnyOtherError;
  }
};

const isRecord = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const noAnswer = ['Network Error', 'timeout of'];

/** What an operation of the REST client rejects with; the user reads its `message`. Writes one log record. */
export function getResponseErrorMessage(failure: RequestFailure, service: string): unknown {
  const { data, status } = failure.response ?? {};
  if (status === undefined) {
    Logger.logError(service, null, `${service} failed`, { error: failure });
    return noAnswer.some((text) => failure.message?.includes(text))
      ? { message: AlertMessages.sdkAlertErrorAllOther500 }
      : failure;
  }
  const name = service === 'reschedule' ? 'update_schedule_failed' : service;
  Logger.logError('getResponseErrorMessage', null, name, { data: { data, status } });

  const rule = messageRules.find(
    (candidate) =>
      (candidate.status === 'any' || candidate.status.includes(status)) &&
      (candidate.service ?? service) === service &&
      (candidate.onlyIf?.(data) ?? true),
  );
  // A page of HTML from a server in between has no members worth keeping.
  const body = isRecord(data) ? data : {};
  const { text = body.message || body.error ? undefined : textOfStatus(status) } = rule ?? {};
  if (!text) return data;
  const message = typeof text === 'string' ? text : text(failure);
  // A missing picture is no error, so the caller has to recognise it.
  const noPicture = status === 404 && service === 'getCalendarAccountPicture';
  return { ...body, message, ...(noPicture ? { status } : {}) };
}

export function createCustomErrorObject(text: string, status: number, type: MessageType) {
  return { error: { status, error: text, message: text }, type };
}
