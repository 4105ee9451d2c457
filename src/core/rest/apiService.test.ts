/*
 * Calls `ApiService` against a test server that keeps the requests and the log records it
 * receives. The first half checks what is sent: address, query, body and timeout. The second half
 * makes the server refuse and checks what the caller is rejected with and what reaches the log.
 */
import { connectTestServer, refuse } from '@tests/support/server';
import { beforeEach, describe, expect, test } from 'vitest';
import { BASE_URL, CLOUD_FUNCTION_BASE_URL } from '@/core/shared/configuration';
import { ApiService } from './apiService';
import { AlertMessages } from './messages';

/**
 * A recognisable value, so that the log records can be searched for it below.
 */
const getToken = async () => 'secret-token';
/**
 * The slash in the id needs escaping in a path, and the type decides the wording of a calendar
 * refusal.
 */
const account = { id: 'a/1', type: 'EXCHANGE' };

let server: ReturnType<typeof connectTestServer>;
// A new server per test, so the request list holds only that test's calls and no refusal carries
// over.
beforeEach(() => {
  server = connectTestServer();
});

test.each([
  {
    // Unescaped, the slash in `a/1` would add a path segment; it has to arrive as `a%2F1`, and the
    // ampersand as `%26`.
    run: () => ApiService.fetchCalendar(getToken, 'work & home', account),
    request: { method: 'GET', url: `${BASE_URL}/calendars/accounts/a%2F1/calendars/work%20%26%20home` },
  },
  {
    run: () => ApiService.syncAllCalendarsByCalendarType(getToken, 'GOOGLE', 3),
    request: { url: `${BASE_URL}/calendars/accounts/sync?type=GOOGLE`, timeout: 180_000 },
  },
  {
    // Takes no token getter, and the header is still sent, with nothing after `Bearer`.
    run: () => ApiService.registerEmailAndSendInfoEmail('ann@example.com'),
    request: {
      url: `${CLOUD_FUNCTION_BASE_URL}/users/registerEmailAndSendInfoEmail`,
      headers: { Authorization: 'Bearer ' },
      body: { email: 'ann@example.com' },
    },
  },
  {
    run: () => ApiService.initializeUser(getToken, null, 'mobile'),
    request: { method: 'POST', url: `${BASE_URL}/users/initialize?utm_source=mobile` },
  },
  {
    // Empty text and null both leave their parameter out of the query, so only the first and the
    // last value appear.
    run: () => ApiService.initializeUser(getToken, 'bob', '', null, null, null, null, 'x'),
    request: { url: `${BASE_URL}/users/initialize?referredBy=bob&ref=x` },
  },
  { run: () => ApiService.initializeUser(getToken), request: { url: `${BASE_URL}/users/initialize` } },
  {
    run: () =>
      ApiService.shadowScheduling(
        getToken,
        { id: 'p', createdAt: undefined, type: 'DYNAMIC' },
        { start: 'd' },
        't',
      ),
    request: { body: { plan: { id: 'p', type: 'DYNAMIC' }, sessionInfo: { start: 'd' }, taskId: 't' } },
  },
  {
    run: () => ApiService.disconnectAsanaAccount(getToken, 'x', true),
    request: { method: 'DELETE', url: `${CLOUD_FUNCTION_BASE_URL}/accounts/x?deleteTask=true` },
  },
])('sends $request.url', async ({ run, request }) => {
  await run();
  // The array allows exactly one request, while each row names just the fields it is about.
  expect(server.getRequests()).toEqual([expect.objectContaining(request)]);
});

test('an operation leaves nothing behind for the next one', async () => {
  await ApiService.migrateDataFromZt(getToken, 'ann@example.com');
  // Follows a call with a longer timeout and another base address; it must show its own 300,000
  // ms, not the 540,000 before it.
  await ApiService.reschedule(getToken);
  expect(server.getRequests().map(({ url, timeout }) => ({ url, timeout }))).toEqual([
    { url: `${CLOUD_FUNCTION_BASE_URL}/users/migrateDataFromZt2`, timeout: 540_000 },
    { url: `${BASE_URL}/scheduler/reschedule`, timeout: 300_000 },
  ]);
});

test('without a plan there is nothing to schedule', async () => {
  // A null plan resolves to undefined instead of rejecting, and no request goes out.
  await expect(ApiService.shadowScheduling(getToken, null, {}, 't')).resolves.toBeUndefined();
  expect(server.getRequests()).toEqual([]);
});

describe('a refusal', () => {
  test('reaches the caller in words, and the log without the request', async () => {
    // Stays in force for both calls below, so the same 409 is seen through two operations.
    server.answer = refuse(409, { reason: 'busy' });
    await expect(ApiService.updateExchangePassword(getToken, 'hunter2', account)).rejects.toEqual({
      reason: 'busy',
      message: AlertMessages.sdkAlertErrorAllOther500,
    });
    // Same answer as above, but this operation has a message of its own in place of the general
    // one.
    await expect(ApiService.reschedule(getToken)).rejects.toEqual({
      reason: 'busy',
      message: 'Scheduling is currently in progress. Please try again after a minute.',
    });
    const records = await server.getRecords();
    // Two refusals give three records: `reschedule` logs its failure first, and then the step that
    // finds the message logs it again.
    expect(records.map(({ service, name, error }) => ({ service, name, error }))).toEqual([
      { service: 'getResponseErrorMessage', name: 'updateExchangePassword', error: true },
      { service: 'reschedule', name: 'update_schedule_failed', error: true },
      { service: 'getResponseErrorMessage', name: 'update_schedule_failed', error: true },
    ]);
    // Compared as text, so the order of the keys counts. Only the answer's data, the message and
    // the status are in it, nothing of the request.
    expect(records[1]?.info).toBe(
      '{"data":{"reason":"busy"},"message":"Request failed with status code 409","status":409}',
    );
    // Searches all the records at once for the password and the token used above.
    expect(JSON.stringify(records)).not.toMatch(/hunter2|secret-token/);
  });

  test('of an external calendar advises by the kind of account', async () => {
    server.answer = refuse(401, {});
    // The body is empty, so the rejection holds nothing but the message, where the type `EXCHANGE`
    // reads as `Exchange`.
    await expect(ApiService.externalCalendarSyncEvents(getToken, account)).rejects.toEqual({
      message:
        'We cannot get authentication from your Exchange account. Your password might have changed. Please update your password and try again.',
    });
  });

  test('of the dependency check comes as it is', async () => {
    server.answer = refuse(500, { message: 'down' });
    // Here the caller gets the client's own error with its `response`, and the server's text
    // `down` does not replace the message.
    await expect(ApiService.checkSequenceAndDependenciesValidation(getToken)).rejects.toMatchObject({
      message: 'Request failed with status code 500',
      response: { status: 500 },
    });
    // Passing the error on untouched also means that nothing is logged for it.
    expect(await server.getRecords()).toEqual([]);
  });
});
