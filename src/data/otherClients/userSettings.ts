/*
 * Works out changed copies of a user's calendar settings and scheduling preferences, without
 * storing anything or altering the user passed in. The setters go through two helpers that merge a
 * change into one nested object. Those made from a key alone take the value as it is, while slot
 * length, default block length and buffers follow rules of their own.
 */
import type { BufferOptions, CalendarSettings, SchedulingPrefs, User } from '@/core/documents';
import { webAppOrigin } from '@/core/shared/configuration';

type MaybeUser = User | null | undefined;

/** A copy with the change, to be stored by the caller. Empty without a user. */
type ChangedUser = Partial<User>;

const withSettings = (user: MaybeUser, changes: CalendarSettings): ChangedUser =>
  user ? { ...user, calendarSettings: { ...user.calendarSettings, ...changes } } : {};

/**
 * Merges one level deep: a nested object such as bufferOptions is replaced whole, so the caller
 * has to spread its former fields itself.
 */
const withPrefs = (user: MaybeUser, changes: SchedulingPrefs): ChangedUser =>
  user ? { ...user, schedulingPrefs: { ...user.schedulingPrefs, ...changes } } : {};

const settingsSetter =
  <Key extends keyof CalendarSettings>(key: Key) =>
  (user: MaybeUser, value: CalendarSettings[Key]): ChangedUser =>
    withSettings(user, { [key]: value });

const prefsSetter =
  <Key extends keyof SchedulingPrefs>(key: Key) =>
  (user: MaybeUser, value: SchedulingPrefs[Key]): ChangedUser =>
    withPrefs(user, { [key]: value });

/** Takes multiples of five minutes. The default block length stays a multiple of the slot. */
export function setSlotLength(user: MaybeUser, slotLength: number): ChangedUser {
  // A length of 12 gives back a plain copy of the user without the change.
  if (slotLength <= 0 || slotLength % 5 !== 0) return { ...user };
  const defaultMbl = user?.schedulingPrefs?.defaultMbl;
  // Rounds the block down to the slot, but not below one slot: with 40 stored, a slot of 15 gives
  // 40 - 10 = 30; with 20 stored, a slot of 30 gives 20 - 20 = 0 and so 30.
  return withPrefs(user, {
    slotLength,
    ...(defaultMbl && { defaultMbl: Math.max(slotLength, defaultMbl - (defaultMbl % slotLength)) }),
  });
}

/** Takes multiples of the slot length. */
export function setDefaultMbl(user: MaybeUser, defaultMbl: number): ChangedUser {
  const slotLength = user?.schedulingPrefs?.slotLength;
  // With a slot of 15, 45 is taken and 40 is not. Without a slot length nothing changes.
  return slotLength && defaultMbl % slotLength === 0 ? withPrefs(user, { defaultMbl }) : { ...user };
}

/** Without a type the buffers go, also that of small tasks. */
export function setBufferOptions(
  user: MaybeUser,
  type: BufferOptions['type'],
  value?: number | null,
): ChangedUser {
  // The value goes to the chosen type only and the other is cleared: 'PERCENT' with 10 stores
  // percent 10 and fixed null. A value of 0 is kept.
  return withPrefs(user, {
    bufferOptions: {
      ...user?.schedulingPrefs?.bufferOptions,
      type: type ?? null,
      percent: type === 'PERCENT' ? (value ?? null) : null,
      fixed: type === 'FIXED' ? (value ?? null) : null,
    },
    ...(!type && { smallTaskBuffer: null }),
  });
}

export const setStartDayOfWeek = settingsSetter('startDayOfWeek');
export const setTimeZone = settingsSetter('timezone');
export const setDateFormat = settingsSetter('dateFormat');
export const setTimeFormat = settingsSetter('timeFormat');
export const setSchedulingWindowLength = prefsSetter('windowLength');
export const setTimeBlocked = prefsSetter('timeBlocked');
export const setSmallTaskBuffer = prefsSetter('smallTaskBuffer');
export const setDefaultTaskDuration = prefsSetter('defaultTaskDuration');
export const setContinueSeqScheduling = prefsSetter('continueSeqScheduling');
export const setSequentialOAAT = prefsSetter('sequentialOAAT');
export const setAutoPostPoneMissedPlans = prefsSetter('autoPostponeMissed');
export const setAutoPostPoneUnSchedulePlans = prefsSetter('autoPostponeUnscheduled');
export const setDontAutoPostponeOverDueDate = prefsSetter('dontAutoPostponeOverDueDate');
export const setIgnoreBuffer = prefsSetter('ignoreBuffer');
export const setIgnoreTimeMap = prefsSetter('ignoreTimeMap');
export const setIgnoreMBL = prefsSetter('ignoreMBL');
export const setIgnoreBudget = prefsSetter('ignoreBudget');

export const getDefaultPriorityLevel = (user: MaybeUser) =>
  user?.schedulingPrefs?.defaultPriorityLevel ?? null;

export const getAsanaInfo = (user: MaybeUser) => user?.asanaInfo ?? null;
export const getAsanaAccountId = (user: MaybeUser) => user?.asanaInfo?.accountId ?? null;

/**
 * The zeros count only where the stored referral lacks the field; the link comes last and so
 * replaces a stored one.
 */
export const getReferralInfo = (user: User) => ({
  refereeCount: 0,
  activeRefereeCount: 0,
  ...user.referral,
  inviteLink: `${webAppOrigin}/invite/?ref=${user.id}`,
});
