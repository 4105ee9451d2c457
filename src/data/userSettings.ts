/*
 * Turns a user and a new setting value into a changed copy of that user, and reads a few settings
 * with fallbacks. Plain settings go through setters built from a key, which check nothing. Slot
 * length, block length and buffers have functions of their own, as they depend on each other or on
 * a rule. The setters all end in a fresh object and leave storing to the caller.
 */
import type { BufferOptions, CalendarSettings, SchedulingPrefs, User } from '@/core/documents';
import { webAppOrigin } from '@/core/shared/configuration';
import { getDefaultTimeBlocked } from '@/model/settings';

type MaybeUser = User | null | undefined;

/** A copy with the change, to be stored by the caller. Empty without a user. */
type ChangedUser = Partial<User>;

/**
 * Both levels are spread: the sibling settings survive, and the user passed in keeps its old
 * nested object.
 */
const withSettings = (user: MaybeUser, changes: CalendarSettings): ChangedUser =>
  user ? { ...user, calendarSettings: { ...user.calendarSettings, ...changes } } : {};

const withPrefs = (user: MaybeUser, changes: SchedulingPrefs): ChangedUser =>
  user ? { ...user, schedulingPrefs: { ...user.schedulingPrefs, ...changes } } : {};

/**
 * The key fixes the type of the value, so a setter made for one setting doesn't accept the value
 * type of another.
 */
const settingsSetter =
  <Key extends keyof CalendarSettings>(key: Key) =>
  (user: MaybeUser, value: CalendarSettings[Key]): ChangedUser =>
    withSettings(user, { [key]: value });

const prefsSetter =
  <Key extends keyof SchedulingPrefs>(key: Key) =>
  (user: MaybeUser, value: SchedulingPrefs[Key]): ChangedUser =>
    withPrefs(user, { [key]: value });

/** Takes multiples of five minutes. The default block length stays a multiple of the slot. */
function setSlotLength(user: MaybeUser, slotLength: number): ChangedUser {
  // A refused value gives an unchanged copy and no error, so the caller can't tell it from success
  // except by comparing.
  if (slotLength <= 0 || slotLength % 5 !== 0) return { ...user };
  const defaultMbl = user?.schedulingPrefs?.defaultMbl;
  // Rounds the block down to whole slots, but to no less than one. With slots of 30, a block of 75
  // becomes 75 - 15 = 60, and one of 20 becomes max(30, 0) = 30. A missing or zero block length is
  // left alone.
  return withPrefs(user, {
    slotLength,
    ...(defaultMbl && { defaultMbl: Math.max(slotLength, defaultMbl - (defaultMbl % slotLength)) }),
  });
}

/** Takes multiples of the slot length. */
function setDefaultMbl(user: MaybeUser, defaultMbl: number): ChangedUser {
  const slotLength = user?.schedulingPrefs?.slotLength;
  // With slots of 15, 45 is taken and 40 is refused, as 10 remain. Without a slot length nothing
  // is taken.
  return slotLength && defaultMbl % slotLength === 0 ? withPrefs(user, { defaultMbl }) : { ...user };
}

/** Without a type the buffers go, also that of small tasks. */
function setBufferOptions(user: MaybeUser, type: BufferOptions['type'], value?: number | null): ChangedUser {
  // The amount that doesn't belong to the type is set to null, so a fixed 5 doesn't linger after a
  // change to percent. An amount of 0 is kept.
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

export const UserSettingsService = {
  setStartDayOfWeek: settingsSetter('startDayOfWeek'),
  setTimeZone: settingsSetter('timezone'),
  setDateFormat: settingsSetter('dateFormat'),
  setTimeFormat: settingsSetter('timeFormat'),
  setSlotLength,
  setDefaultMbl,
  setSchedulingWindowLength: prefsSetter('windowLength'),
  setTimeBlocked: prefsSetter('timeBlocked'),
  setBufferOptions,
  setSmallTaskBuffer: prefsSetter('smallTaskBuffer'),
  setDefaultTaskDuration: prefsSetter('defaultTaskDuration'),
  setContinueSeqScheduling: prefsSetter('continueSeqScheduling'),
  setSequentialOAAT: prefsSetter('sequentialOAAT'),
  setAutoPostPoneMissedPlans: prefsSetter('autoPostponeMissed'),
  setAutoPostPoneUnSchedulePlans: prefsSetter('autoPostponeUnscheduled'),
  setDontAutoPostponeOverDueDate: prefsSetter('dontAutoPostponeOverDueDate'),
  setIgnoreBuffer: prefsSetter('ignoreBuffer'),
  setIgnoreTimeMap: prefsSetter('ignoreTimeMap'),
  setIgnoreMBL: prefsSetter('ignoreMBL'),
  setIgnoreBudget: prefsSetter('ignoreBudget'),

  getDefaultTimeBlocked,
  getDefaultPriorityLevel: (user: MaybeUser) => user?.schedulingPrefs?.defaultPriorityLevel ?? null,
  getAsanaInfo: (user: MaybeUser) => user?.asanaInfo ?? null,
  getAsanaAccountId: (user: MaybeUser) => user?.asanaInfo?.accountId ?? null,
  // The order matters: stored counts replace the zeros, and the link comes last so that a stored
  // one can't override it.
  getReferralInfo: (user: User) => ({
    refereeCount: 0,
    activeRefereeCount: 0,
    ...user.referral,
    inviteLink: `${webAppOrigin}/invite/?ref=${user.id}`,
  }),
};
