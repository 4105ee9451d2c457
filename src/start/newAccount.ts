import { type ColorName, getColorObjectFromColorName } from '@/core/colors';
import { getCalendarSettings } from '@/core/dates';
import type { PriorityLevel, SchedulingPrefs, Task, TimeMap, User } from '@/core/documents';
import { collections } from '@/core/shared/collections';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import type { DocumentPath } from '@/platform/documents/types';

const defaultPriorityLevel = 2;

const level = (priorityLevel: number, name: string, longName: string, color: ColorName): PriorityLevel => ({
  name,
  longName,
  priorityLevel,
  isDefault: priorityLevel === defaultPriorityLevel,
  color: getColorObjectFromColorName(color) ?? undefined,
});

const priorityLevels = [
  level(1, 'High', 'High priority', 'RED_VIVID'),
  level(defaultPriorityLevel, 'Med', 'Medium priority', 'YELLOW_VIVID'),
  level(3, 'Low', 'Low priority', 'LIGHT_BLUE_VIVID'),
];

/** Times in minutes. */
const schedulingPrefs: SchedulingPrefs = {
  slotLength: 15,
  defaultMbl: 30,
  defaultTaskDuration: 30,
  timeBlocked: false,
  bufferOptions: { type: null, percent: null, fixed: null },
  autoPostponeMissed: false,
  autoPostponeUnscheduled: false,
  defaultPriorityLevel,
  defaultBudget: { maxDaily: null, maxWeekly: null },
};

/** A character for each five minutes of a day. */
const workday = '0'.repeat(9 * 12) + '1'.repeat(8 * 12) + '0'.repeat(7 * 12);
const dayOff = '0'.repeat(24 * 12);

/** Behind every task that is appended to the outline, in the seven digits that an order may have. */
const lastOrder = 9_999_999;

/**
 * What a new account begins with, by path. The ids follow from the account's, so that writing the documents
 * a second time replaces them.
 */
export function newAccountDocuments(
  uid: string,
  email: string | null,
): Readonly<Record<DocumentPath, object>> {
  const rootId = `${uid}Root`;
  const inboxId = `${uid}Inbox`;
  const now = Date.now();
  // The first digit of a priority number is its level; the other thirteen order the tasks within it.
  const priority = defaultPriorityLevel * 10 ** 13 + now;
  const owned = { userId: uid, createdAt: timestampFromMillis(now), updatedAt: now };
  const taskDefaults = { ...owned, completed: false, completedAt: null, priority, priorityUpdatedAt: now };

  const user: Omit<User, 'id'> = {
    ...(email ? { email } : {}),
    rootNode: rootId,
    inboxNode: inboxId,
    ...getDeviceSettings(),
    schedulingPrefs,
    priorityLevels,
    schedulingInfo: { inProgress: false },
    suggestionPrefs: { recurringLinearList: false },
    updatedAt: now,
  };
  // An order of 0 keeps the root out of the keys by which the tasks below it are sorted.
  const root: Omit<Task, 'id'> = {
    ...taskDefaults,
    name: 'Outline',
    isRoot: true,
    isParent: true,
    parent: null,
    ancestors: [],
    order: 0,
    parentTreeOrder: '',
    zentConfig: { priority, schedulingCandidate: false },
  };
  const inbox: Omit<Task, 'id'> = {
    ...taskDefaults,
    name: 'Inbox',
    isInbox: true,
    isParent: false,
    parent: rootId,
    parentName: root.name,
    ancestors: [rootId],
    order: lastOrder,
    parentTreeOrder: '',
    zentConfig: { schedulingCandidate: false },
    inheritedConfigs: { priority },
  };
  const workingHours: Omit<TimeMap, 'id'> = {
    ...owned,
    name: 'Working hours',
    color: getColorObjectFromColorName('BLUE'),
    ignoreHolidays: false,
    defaultTimeMap: true,
    // From long ago on, so that past weeks show their hours too.
    templates: [
      {
        startYear: 2000,
        startWeek: 1,
        interval: 1,
        sun: dayOff,
        mon: workday,
        tue: workday,
        wed: workday,
        thu: workday,
        fri: workday,
        sat: dayOff,
      },
    ],
    exceptions: [],
  };
  return {
    [`${collections.USERS}/${uid}`]: user,
    [`${collections.TASKS}/${rootId}`]: root,
    [`${collections.TASKS}/${inboxId}`]: inbox,
    [`${collections.TIME_MAPS}/${uid}Hours`]: workingHours,
  };
}

function getDeviceSettings() {
  const { locale, timeZone } = new Intl.DateTimeFormat().resolvedOptions();
  return getCalendarSettings(locale, { olsonName: timeZone });
}
