import { type ColorName, getColorObjectFromColorName } from '@/core/colors';
import { getCalendarSettings } from '@/core/dates';
import type { PriorityLevel, SchedulingPrefs, Task, TimeMap, User, WeekTemplate } from '@/core/documents';
import { collections } from '@/core/shared/collections';
import { getFirstWeekday } from '@/platform/device/firstWeekday';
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
  // Whoever misses something wants a new time for it, not a mark.
  autoPostponeMissed: true,
  autoPostponeUnscheduled: false,
  defaultPriorityLevel,
  defaultBudget: { maxDaily: null, maxWeekly: null },
};

/** A character for each five minutes of a day. */
const hours = (from: number, to: number) =>
  '0'.repeat(from * 12) + '1'.repeat((to - from) * 12) + '0'.repeat((24 - to) * 12);
const dayOff = hours(0, 0);

/** From long ago on, so that past weeks show their hours too. */
const everyWeek = (weekday: string, weekend: string): WeekTemplate => ({
  startYear: 2000,
  startWeek: 1,
  interval: 1,
  sun: weekend,
  mon: weekday,
  tue: weekday,
  wed: weekday,
  thu: weekday,
  fri: weekday,
  sat: weekend,
});

type Label = readonly [name: string, color: ColorName];

/** No screen creates time maps, zones or tags, so an account brings a few. The first time map is the default. */
const timeMaps: readonly (readonly [...Label, WeekTemplate])[] = [
  ['Any time', 'TEAL', everyWeek(hours(7, 23), hours(7, 23))],
  ['Working hours', 'BLUE', everyWeek(hours(9, 17), dayOff)],
  ['Evenings', 'PURPLE', everyWeek(hours(18, 22), hours(18, 22))],
  ['Weekends', 'ORANGE_VIVID', everyWeek(dayOff, hours(9, 21))],
];
const zones: readonly Label[] = [
  ['Work', 'INDIGO'],
  ['Personal', 'GREEN'],
];
const tags: readonly Label[] = [
  ['Errand', 'YELLOW_VIVID'],
  ['Call', 'CYAN'],
  ['Focus', 'MAGENTA'],
];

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
  const label = (collection: string, [name, color]: Label, fields?: Partial<TimeMap>) => [
    `${collection}/${uid}${name.replaceAll(' ', '')}`,
    { ...owned, name, color: getColorObjectFromColorName(color), ...fields },
  ];
  const labels = [
    ...timeMaps.map(([name, color, template], index) =>
      label(collections.TIME_MAPS, [name, color], {
        ignoreHolidays: false,
        defaultTimeMap: index === 0,
        templates: [template],
        exceptions: [],
      }),
    ),
    ...zones.map((zone) => label(collections.BUDGETS, zone)),
    ...tags.map((tag) => label(collections.TAGS, tag)),
  ];
  return {
    [`${collections.USERS}/${uid}`]: user,
    [`${collections.TASKS}/${rootId}`]: root,
    [`${collections.TASKS}/${inboxId}`]: inbox,
    ...Object.fromEntries(labels),
  };
}

function getDeviceSettings() {
  const { locale, timeZone } = new Intl.DateTimeFormat().resolvedOptions();
  return getCalendarSettings(locale, { olsonName: timeZone }, getFirstWeekday());
}
