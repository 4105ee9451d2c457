import { connectTestServer } from '@tests/support/server';
import { beforeEach, expect, test } from 'vitest';
import { AlertMessages, getResponseErrorMessage } from './messages';

beforeEach(() => {
  void connectTestServer();
});

const asSent = 'as the server wrote';

test.each([
  { status: 400, service: 'reschedule', message: AlertMessages.sdkAlertError400 },
  { status: 401, service: 'asanaCall', message: AlertMessages.sdkAlertAsanaError401 },
  { status: 401, service: 'initializeUser', message: asSent },
  { status: 403, service: 'getAllCalendarsOfAccount', message: AlertMessages.sdkAlertAsanaError403 },
  { status: 403, service: 'registerEmailAndSendInfoEmail', message: asSent },
  { status: 404, service: 'reschedule', message: AlertMessages.sdkAlertError400 },
  { status: 408, service: 'reschedule', message: AlertMessages.sdkAlertError408 },
  { status: 504, service: 'reschedule', message: AlertMessages.sdkAlertError408 },
  { status: 504, service: 'validateData', message: asSent },
  { status: 409, service: 'migrateDataFromZt', message: 'Data migration in progress...' },
  { status: 409, service: 'validateData', message: asSent },
  { status: 500, service: 'validateData', message: AlertMessages.sdkAlertError500 },
  { status: 503, service: 'reschedule', message: AlertMessages.sdkAlertErrorAllOther500 },
  { status: 418, service: 'reschedule', message: AlertMessages.sdkRescheduleAnyOtherError },
  { status: 418, service: 'validateData', message: asSent },
])('$service answered with $status: "$message"', ({ status, service, message }) => {
  const data = { message: asSent, detail: 1 };
  expect(getResponseErrorMessage({ response: { status, data } }, service)).toEqual({ message, detail: 1 });
});

test('special answers', () => {
  const answer = (status: number, data: unknown, service: string) =>
    getResponseErrorMessage({ message: 'Request failed', response: { status, data } }, service);
  expect(answer(400, { message: 'email_in_zt2 missing' }, 'migrateDataFromZt')).toEqual({
    message: "We're sorry but we can't find this email in Zentimo version 2. Please contact support.",
  });
  expect(answer(400, {}, 'migrateDataFromZt')).toEqual({ message: AlertMessages.sdkAlertError400 });
  expect(answer(404, {}, 'getCalendarAccountPicture')).toEqual({
    message: AlertMessages.sdkAlertError400,
    status: 404,
  });
  expect(answer(502, '<html>Bad gateway</html>', 'reschedule')).toEqual({
    message: AlertMessages.sdkAlertErrorAllOther500,
  });
});

test.each([
  { status: 401, data: {}, message: AlertMessages.sdkAlertError401 },
  { status: 403, data: '<html>Forbidden</html>', message: AlertMessages.sdkAlertError403 },
  { status: 418, data: '', message: AlertMessages.sdkRescheduleAnyOtherError },
  { status: 503, data: '', message: AlertMessages.sdkAlertErrorAllOther500 },
])('$status with the body "$data" still reads as a sentence', ({ status, data, message }) => {
  expect(getResponseErrorMessage({ response: { status, data } }, 'validateData')).toEqual({ message });
});

test.each(['Network Error', 'timeout of 300000ms exceeded'])('no answer: %s', (message) => {
  expect(getResponseErrorMessage(new Error(message), 'reschedule')).toEqual({
    message: AlertMessages.sdkAlertErrorAllOther500,
  });
});

test('any other failure without an answer is handed on', () => {
  const failure = new Error('odd');
  expect(getResponseErrorMessage(failure, 'reschedule')).toBe(failure);
});
