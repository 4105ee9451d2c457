/*
 * Builds diagnostic records and passes them to three outlets: event records and usage counts go to
 * the log endpoints, analytics events to Firebase, and timings and traces to the console. The
 * device kind and the Firebase app are read from `ShareCodeValues` at each call, so nothing is
 * captured when the module loads. An event record is assembled from the device's properties, the
 * user and one time stamp, and is dropped when the device yields no properties. A failure to get
 * analytics goes through the event records, not back into analytics.
 */
import { convertToValidDateFormat } from '@/core/dates';
import { sendEventLogToBigQuery, sendUsageLogToBigQuery } from '@/core/rest/logEndpoints';
import { getIdToken, getUserId } from '@/core/selectors/account';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { isInElectronEnv } from '@/core/utils/environment';
import { DeviceKind } from '@/core/vocabulary';
import type { Analytics } from '@/platform/analytics/types';
import type { FirebaseApp } from '@/platform/types';
import { getInfo, replacer } from './details';
import { getPage } from './page';
import { getBuildNumber, mobileVersion, webVersion } from './versions';

type DocumentId = string | null | undefined;
type AnalyticsParameters = Readonly<Record<string, unknown>>;

/**
 * Spread into an event record, so `device` and `appInfo` become top-level fields there.
 */
interface DeviceProps {
  readonly device: Readonly<Record<string, string>>;
  readonly appInfo: { readonly version: string; readonly build: string };
}

/**
 * Diagnostics. Nothing here waits, reports back or fails towards its caller. What the REST client logs is
 * sent through endpoints of their own, because that client in turn logs its failures here.
 */
export const Logger = {
  getWebInfo,
  getMobileInfo,
  getDeviceProps,
  getRegularLogProps,
  passedIgnoredList,
  replacer,
  logInfo,
  logError,
  sendReadCount,
  sendWriteCount,
  sendDeleteCount,
  addMeasurePerformanceLog,
  sendEventLog,
  addAction,
  consoleLog,
};

function getWebInfo(): DeviceProps {
  return { device: getPage(), appInfo: { version: webVersion.APP_VERSION, build: webVersion.BUILD_NUMBER } };
}

/** No value on an emulator, whose records would drown those of real devices. */
function getMobileInfo(): DeviceProps | null {
  const { DeviceInfo, Platform } = ShareCodeValues.loggingTools;
  // Null makes `sendRecord` drop the event. Usage counts don't ask for device properties, so they
  // still go out.
  if (!DeviceInfo || !Platform || DeviceInfo.isEmulator) return null;
  return {
    device: {
      category: DeviceInfo.deviceType,
      brand_name: DeviceInfo.brand,
      model_name: DeviceInfo.model,
      os: Platform.os,
      os_version: Platform.systemVersion,
      hostname: DeviceInfo.model,
    },
    appInfo: { version: mobileVersion.APP_VERSION, build: String(getBuildNumber()) },
  };
}

/**
 * An unset or other device kind gives null, which has the same effect as an emulator: no event
 * record.
 */
function getDeviceProps(): DeviceProps | null {
  const { device } = ShareCodeValues.loggingTools;
  if (device === DeviceKind.MOBILE) return getMobileInfo();
  return device === DeviceKind.WEB || device === DeviceKind.ELECTRON ? getWebInfo() : null;
}

const getApp = () => ShareCodeValues.loggingTools.getFirebase?.();

/**
 * Handed on as a function, not as a token, so building a record never has to wait for one.
 */
const getToken = () => getIdToken(getApp());

function getRegularLogProps() {
  // One instant feeds all three time fields, so they can't disagree within a record.
  const now = new Date();
  return {
    userId: getUserId(getApp()),
    date: convertToValidDateFormat(now),
    timestamp: now.getTime(),
    datetime: now.toISOString(),
  };
}

/** Every listener announces its start; only the start of the whole load is worth a record. */
function passedIgnoredList(name: string | null | undefined): boolean {
  // Has to come before the prefix test, because this name also starts with `load_`. A missing or
  // empty name passes too, while a name such as `load_tasks` is held back.
  if (!name || name === 'load_all_data_call') return true;
  return name !== 'before_call_query' && !name.startsWith('load_');
}

function logInfo(service: string, docId?: DocumentId, name?: string, details?: unknown): void {
  if (passedIgnoredList(name)) sendRecord(false, service, docId, name, details);
}

/**
 * Skips the name filter, so a failure named `load_tasks` is recorded although the same name would
 * be ignored in `logInfo`.
 */
function logError(service: string, docId?: DocumentId, name?: string, details?: unknown): void {
  sendRecord(true, service, docId, name, details);
}

function sendRecord(error: boolean, service: string, docId: DocumentId, name?: string, details?: unknown) {
  const deviceProps = getDeviceProps();
  if (!deviceProps) return;
  sendEventLogToBigQuery(getToken, {
    source: ShareCodeValues.loggingTools.device,
    error,
    // Some callers use a failure's own text as the name.
    name: replacer('', name),
    info: getInfo(details),
    docId: docId ?? null,
    service,
    ...getRegularLogProps(),
    ...deviceProps,
  });
}

/** A read that found nothing still costs one read. */
function sendReadCount(collection: string, count: number, service: string, docId?: DocumentId): void {
  // Written as a negation so that NaN counts as empty as well. A count of 0 is sent as 1 with
  // `empty` true, a count of 5 as 5 with `empty` false.
  const empty = !(count > 0);
  sendUsage({
    count: empty ? 1 : count,
    collection,
    source: ShareCodeValues.loggingTools.device,
    mode: 'READ',
    empty,
    service,
    docId: docId ?? null,
    ...getRegularLogProps(),
  });
}

function sendWriteCount(collection: string, count: number, docId?: DocumentId): void {
  sendChangeCount('WRITE', collection, count, docId);
}

function sendDeleteCount(collection: string, count: number, docId?: DocumentId): void {
  sendChangeCount('DELETE', collection, count, docId);
}

function sendChangeCount(mode: 'WRITE' | 'DELETE', collection: string, count: number, docId: DocumentId) {
  // Unlike a read, a change that touched nothing sends no record.
  if (!count) return;
  sendUsage({
    count,
    collection,
    source: ShareCodeValues.loggingTools.device,
    mode,
    empty: false,
    ...getRegularLogProps(),
    docId: docId ?? null,
  });
}

const sendUsage = (record: object) => sendUsageLogToBigQuery(getToken, record);

/** High-resolution times in milliseconds. */
let startMark = 0;
/**
 * Moves with every call, whereas `startMark` moves only on a reset. Until the first reset both are
 * 0, so the figures count from the time origin of `performance`.
 */
let lastActionMark = 0;

/**
 * With a reset at 1000, a call at 1250 prints 250 and 250, and one at 1300 prints 300 and 50. The
 * resetting call itself prints 0 twice.
 */
function addMeasurePerformanceLog(label: string, reset?: boolean): void {
  const now = performance.now();
  if (reset) {
    startMark = now;
    lastActionMark = now;
  }
  // Taken before the mark moves below; afterwards the difference would be 0.
  const sinceLastAction = now - lastActionMark;
  console.log(
    `${label}-------> From Start: ${now - startMark} --- From lastActionTimeStamp: ${sinceLastAction}`,
  );
  lastActionMark = now;
}

export function getAnalytics(firebase: FirebaseApp): Analytics | undefined {
  try {
    return firebase.analytics();
  } catch (error) {
    // The caller gets undefined instead of the exception and has to allow for that, as
    // `sendEventLog` does with its optional calls.
    logError('getAnalytics', null, 'does_not_support_analytics', error);
    return undefined;
  }
}

function sendEventLog(name: string, parameters?: AnalyticsParameters): void {
  const { firebase, user } = ShareCodeValues;
  if (!firebase) return;
  const analytics = getAnalytics(firebase);
  // Set before the event is logged, so that the event already belongs to this user. Without an id
  // the earlier setting is left alone.
  if (user?.id) analytics?.setUserId(user.id);
  // The caller's parameters come first, so the three fixed fields win over any of the same name.
  analytics?.logEvent(name, {
    ...parameters,
    isElectron: isInElectronEnv(),
    appVersion: webVersion.APP_VERSION,
    buildNumber: webVersion.BUILD_NUMBER,
  });
}

/** A user's click. */
function addAction(name: string): void {
  const isMobile = ShareCodeValues.loggingTools.device === DeviceKind.MOBILE;
  sendEventLog(name, isMobile ? {} : { url: globalThis.location?.href });
}

/** Stands in every callback of every component, so it does nothing before it has tested the switch. */
function consoleLog(first: string, second?: string, third?: string): void {
  if (!ShareCodeValues.useConsole) return;
  // The third text is printed before the second, and empty ones drop out: `a`, `b`, `c` gives
  // `a-->c-->b`.
  const text = [first, third, second].filter(Boolean).join('-->');
  console.log(`${Date.now()},${text}`);
}
