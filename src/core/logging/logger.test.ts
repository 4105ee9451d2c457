/*
 * Checks the logger from the outside: each test logs through `Logger` and then compares what
 * arrived at a test server, or what reached a replaced analytics object or console. The tests
 * share `server` and the global `ShareCodeValues`, so the setup connects anew before each one.
 */
import { connectTestServer } from '@tests/support/server';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { Logger } from './logger';
import { getBuildNumber } from './versions';

/**
 * Reassigned by tests that need another device or user.
 */
let server: ReturnType<typeof connectTestServer>;
beforeEach(() => {
  server = connectTestServer();
});
afterEach(() => {
  // Runs even when a test fails midway, so a faked clock does not leak into the next one.
  vi.useRealTimers();
});

test('an event record tells what happened, when, to whom and where', async () => {
  // Only `Date` is faked, so real timers keep running while the test waits for the records. At
  // 22:30 UTC the expected `date` is already the 11th: it is the day in a zone at least an hour
  // and a half ahead, while `datetime` stays in UTC.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-05-10T22:30:00.000Z') });
  Logger.logError('loadUser', 'doc', 'it_failed', { b: 1, a: [{ d: 2, c: 3 }] });
  expect(await server.getRecords()).toEqual([
    {
      source: 'MOBILE',
      error: true,
      name: 'it_failed',
      info: '{"a":[{"c":3,"d":2}],"b":1}',
      docId: 'doc',
      service: 'loadUser',
      userId: 'ann',
      date: '2024-05-11',
      timestamp: 1715380200000,
      datetime: '2024-05-10T22:30:00.000Z',
      device: {
        category: 'PHONE',
        brand_name: 'Acme',
        model_name: 'One',
        os: 'android',
        os_version: '14',
        hostname: 'One',
      },
      appInfo: { version: '3.3.12', build: '1148' },
    },
  ]);
});

test('nothing that users wrote or sign in with leaves the device', async () => {
  const task = {
    id: 'task-id',
    name: 'SECRET',
    shortNote: 'SECRET',
    order: 1000,
    audits: [{ value: 'SECRET' }],
  };
  // A failure is reduced to code and message, which drops `config` with its headers and body; the
  // address within the message is replaced.
  const failure = Object.assign(new Error('No user SECRET@example.com'), {
    code: 'auth/wrong-password',
    config: { headers: { Authorization: 'Bearer SECRET' }, data: { text: 'SECRET' } },
  });
  Logger.logError('signIn', null, 'sign_in_failed', { error: failure, username: 'SECRET@example.com' });
  // Here the address sits in the event's name, which is why the check below searches whole records
  // and not just `info`. In the details, withheld fields go at any depth, so `ann` ends up as an
  // empty object.
  Logger.logError('persist', null, 'Refused for SECRET@example.com', {
    tasks: { 'task-id': { original: task, changes: { name: 'SECRET', parent: 'other' }, method: 'UPDATE' } },
    users: { ann: { email: 'SECRET', firstName: 'SECRET' } },
  });
  Logger.logInfo('signIn', null, 'text', 'mail SECRET@example.com');

  const records = await server.getRecords();
  expect(JSON.stringify(records)).not.toContain('SECRET');
  expect(records.map(({ info }) => info)).toEqual([
    '{"error":{"code":"auth/wrong-password","message":"No user [address]"}}',
    '{"tasks":{"task-id":{"changes":{"parent":"other"},"method":"UPDATE","original":{"id":"task-id","order":1000}}},"users":{"ann":{}}}',
    'mail [address]',
  ]);
});

test('listeners announce themselves in vain, errors always go through', async () => {
  // Of these three names only `load_all_data_call` is expected to arrive.
  for (const name of ['load_tasks_call', 'before_call_query', 'load_all_data_call']) {
    Logger.logInfo('load', null, name);
  }
  Logger.logError('load', null, 'load_failed');
  expect((await server.getRecords()).map(({ name }) => name)).toEqual(['load_all_data_call', 'load_failed']);
});

test('logging never fails, not even on a circle', async () => {
  const circle: Record<string, unknown> = {};
  // The replacer builds a new object at each step, so `JSON.stringify` does not recognise the
  // circle and recurses until the stack overflows. `getInfo` catches that error as well and gives
  // null.
  circle.self = circle;
  Logger.logError('service', null, 'name', circle);
  expect(await server.getRecords()).toEqual([expect.objectContaining({ name: 'name', info: null })]);
});

test.each([
  { who: 'an emulator', options: { device: { isEmulator: true } } },
  { who: 'nobody signed in', options: { user: null } },
])('$who: usage is counted, events are not', async ({ options }) => {
  // Takes the place of the server connected in the setup, this time with the options of the case.
  server = connectTestServer(options);
  Logger.logError('service', null, 'name');
  // A read that finds nothing is expected to count as one, marked empty, whereas the write of
  // nothing below leaves no record.
  Logger.sendReadCount('tasks', 0, 'loadTasks');
  Logger.sendWriteCount('tasks', 0);
  Logger.sendDeleteCount('plans', 2, 'p');
  expect(await server.getRecords()).toEqual([
    expect.objectContaining({
      collection: 'tasks',
      mode: 'READ',
      count: 1,
      empty: true,
      service: 'loadTasks',
    }),
    expect.objectContaining({ collection: 'plans', mode: 'DELETE', count: 2, empty: false, docId: 'p' }),
  ]);
});

// The first case gives a number, taken from the last part of the dotted text; the other two share
// one fallback text.
test.each([
  { buildNumber: '1.2.1148', expected: 1148 },
  { buildNumber: '150', expected: '151 OB' },
  { buildNumber: 'none', expected: '151 OB' },
])('build "$buildNumber" shows as $expected', ({ buildNumber, expected }) => {
  // Connecting again swaps the device; the returned server is not needed.
  void connectTestServer({ device: { buildNumber } });
  expect(getBuildNumber()).toBe(expected);
});

test('analytics events carry the versions and the user', () => {
  const analytics = { setUserId: vi.fn(), logEvent: vi.fn() };
  const getFirebase = ShareCodeValues.loggingTools.getFirebase;
  // The spread keeps the other members of the Firebase object and swaps only `analytics`, so the
  // calls can be inspected.
  ShareCodeValues.firebase = getFirebase ? { ...getFirebase(), analytics: () => analytics } : null;
  ShareCodeValues.user = { id: 'ann' };
  Logger.addAction('clicked');
  expect(analytics.setUserId).toHaveBeenCalledWith('ann');
  expect(analytics.logEvent).toHaveBeenCalledWith('clicked', {
    isElectron: false,
    appVersion: '3.6.26',
    buildNumber: '1148',
  });
});

test('the console trace prints only while it is on', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  // Made while the trace is off, this call must leave nothing, so the list below holds a single
  // entry.
  Logger.consoleLog('called', 'MainApp', 'mount');
  ShareCodeValues.useConsole = true;
  Logger.consoleLog('called', 'MainApp', 'mount');
  // Switched off before the assertion, because a failing `expect` would skip the lines after it
  // and leave the trace on.
  ShareCodeValues.useConsole = false;
  // The third argument is printed before the second: 'mount' comes ahead of 'MainApp'.
  expect(log.mock.calls).toEqual([[expect.stringMatching(/^\d+,called-->mount-->MainApp$/)]]);
  log.mockRestore();
});
