import type * as Stored from '@/core/documents';
import {
  anything,
  code,
  date,
  flag,
  id,
  type Kind,
  listOf,
  number,
  orNull,
  recordOf,
  text,
  timestamp,
} from './kinds';

/* The kinds of the fields of every stored document. The compiler holds them to the documents' types. */

const ids = listOf(id);
const textOrNull = orNull(text);
const codeOrNull = orNull(code);
const idOrNull = orNull(id);
const dateOrNull = orNull(date);
const flagOrNull = orNull(flag);
const numberOrNull = orNull(number);
const anyRecord = recordOf<Record<string, unknown>>({});

type Field<Source, Name extends keyof Source> = NonNullable<Source[Name]>;

const color = recordOf<Stored.ColorObject>({ bg: text, sb: text, fg: text });
const colorOrNull = orNull(color);
const sessionId = recordOf<Stored.SessionId>({ start: date, number });
const duration = orNull(
  recordOf<Stored.WorkDuration>({ remainingTime: numberOrNull, completedTime: number, isOfTask: flag }),
);
const suggestionInfo = orNull(
  recordOf<Stored.SuggestionInfo>({ updatedTimes: number, updatedAt: number, createdAt: number }),
);

const schedulingOutcome = orNull(
  recordOf<Stored.SchedulingOutcome>({
    status: code,
    unscheduledReason: code,
    slack: code,
    invalid: flag,
    indirect: flag,
    recurring: flag,
    partiallyScheduled: flag,
    flexible: flag,
    sequentialLimit: flag,
    hot: flag,
    triage: flag,
    suggestionEdited: flag,
    dismiss: flag,
    timeShortage: number,
    eventCount: number,
    firstEventStartTime: date,
    suggestedDate: dateOrNull,
    conflictingDependencyOwner: id,
    competitors: listOf(anything),
    ignoredPreferences: listOf(anything),
  }),
);

/** Those that a task can have itself and can inherit. */
const settings = {
  plans: ids,
  timeMapIds: ids,
  dueDate: dateOrNull,
  priority: numberOrNull,
  mbl: numberOrNull,
  completedAt: numberOrNull,
  budgetZoneId: idOrNull,
  timeMapOperation: codeOrNull,
  timeBlocked: flagOrNull,
  dontSchedule: flagOrNull,
  sequential: flagOrNull,
  sequentialOAAT: flagOrNull,
  noBuffer: flagOrNull,
  autoPostponeMissed: flagOrNull,
  autoPostponeUnscheduled: flagOrNull,
  dontIgnorePreferences: flagOrNull,
  completed: flagOrNull,
  onHold: flagOrNull,
};

const zentConfig = recordOf<Stored.ZentConfig>({
  ...settings,
  hasFixedPlan: flag,
  noInheritance: flag,
  recurringTask: flag,
  schedulingCandidate: flag,
  unplannedCompletion: numberOrNull,
});

const exception = recordOf<Stored.SessionException>({
  sessionId,
  status: codeOrNull,
  statusChangedAt: numberOrNull,
  priority: numberOrNull,
  duration,
  deferredDate: dateOrNull,
  end: dateOrNull,
  schedulingOutcome,
  suggestionInfo,
});

const recurrencePattern = recordOf<Stored.RecurrencePattern>({
  rule: text,
  ruleText: text,
  optionType: code,
  onAnySelectedDays: flag,
  periodical: flag,
  ignoreMissed: flag,
  ignoreUnscheduled: flag,
  xTimes: number,
  sessionWindow: number,
});

const dependency = recordOf<Stored.Dependency>({
  entityType: code,
  type: code,
  entityId: id,
  gap: number,
  disabled: flag,
  cycle: orNull(anything),
});

const attachment = recordOf<Stored.Attachment>({
  link: text,
  name: text,
  host: code,
  size: number,
  attachedAt: number,
});

type Asana = Field<Stored.Task, 'asana'>;
const asana = recordOf<Asana>({ section: recordOf<Field<Asana, 'section'>>({ name: text }) });
const audit = recordOf<Field<Stored.Task, 'audits'>[number]>({ timestamp: number, value: text, field: text });

const owned = { id, userId: text, createdAt: timestamp, updatedAt: number };
const labelled = { ...owned, name: text, color: colorOrNull };

const storedTask = recordOf<Stored.Task>({
  ...labelled,
  parent: idOrNull,
  fixedEventId: idOrNull,
  filterId: idOrNull,
  parentName: textOrNull,
  type: codeOrNull,
  captureType: codeOrNull,
  ancestors: ids,
  tagIds: ids,
  dependents: ids,
  order: number,
  priority: number,
  priorityUpdatedAt: number,
  parentTreeOrder: text,
  shortNote: textOrNull,
  noteDigest: text,
  hyperlink: text,
  isParent: flag,
  isRoot: flag,
  isInbox: flag,
  favorite: flag,
  inTrash: flag,
  completed: flag,
  trashedAt: numberOrNull,
  completedAt: numberOrNull,
  zentConfig,
  inheritedConfigs: recordOf<Stored.InheritedConfigs>({
    ...settings,
    color: colorOrNull,
    inTrash: flagOrNull,
  }),
  duration,
  dependencies: listOf(dependency),
  attachments: listOf(attachment),
  asana: orNull(asana),
  recurrenceInfo: orNull(
    recordOf<Stored.RecurrenceInfo>({ exceptions: listOf(exception), lastSession: orNull(sessionId) }),
  ),
  schedulingOutcome,
  audits: listOf(audit),
});

/** The root may be stored without a list of those above it. Everywhere else that is a fault. */
const task: Kind<Stored.Task> = (value) => {
  const record = storedTask(value);
  return record?.isRoot && !record.ancestors ? { ...record, ancestors: [] } : record;
};

const planFields = {
  ...owned,
  taskId: id,
  type: code,
  status: codeOrNull,
  start: dateOrNull,
  end: dateOrNull,
  duration,
  recurrencePattern: orNull(recurrencePattern),
  budgets: listOf(anyRecord),
  schedulingOutcome,
  suggestionInfo,
  planChange: orNull(anyRecord),
};

const event = recordOf<Stored.CalendarEvent>({
  ...owned,
  name: textOrNull,
  note: textOrNull,
  hyperlink: textOrNull,
  captureType: codeOrNull,
  parentName: textOrNull,
  sessionText: textOrNull,
  slack: codeOrNull,
  type: code,
  taskId: idOrNull,
  planId: idOrNull,
  bundleId: idOrNull,
  budgetZoneId: idOrNull,
  parent: idOrNull,
  filterId: idOrNull,
  start: date,
  end: date,
  startTimeStamp: number,
  endTimeStamp: number,
  allDay: flag,
  dontShowOnCalendar: flag,
  temp: flag,
  pinned: flag,
  completed: flag,
  inTrash: flag,
  completedAt: numberOrNull,
  doneMinutes: numberOrNull,
  trashedAt: numberOrNull,
  duration: numberOrNull,
  startOffset: numberOrNull,
  siblingEventsCount: numberOrNull,
  totalDuration: numberOrNull,
  timeBlocked: flagOrNull,
  free: flagOrNull,
  sideLined: flagOrNull,
  color: colorOrNull,
  zoneColor: colorOrNull,
  dependents: ids,
  sessionId,
  buffer: orNull(recordOf<Stored.EventBuffer>({ enabled: flag, before: numberOrNull, after: numberOrNull })),
  externalCalendar: orNull(
    recordOf<Field<Stored.CalendarEvent, 'externalCalendar'>>({ type: code, holiday: flag }),
  ),
});

const tag = recordOf<Stored.Tag>({
  ...labelled,
  plan: codeOrNull,
  timeMapOperation: codeOrNull,
  duration: numberOrNull,
  priorityLevel: numberOrNull,
  timeMapIds: orNull(ids),
  budgetZoneId: idOrNull,
  timeBlocked: flagOrNull,
});

const weekTemplate = recordOf<Stored.WeekTemplate>(
  {
    startYear: number,
    startWeek: number,
    interval: numberOrNull,
    sun: textOrNull,
    mon: textOrNull,
    tue: textOrNull,
    wed: textOrNull,
    thu: textOrNull,
    fri: textOrNull,
    sat: textOrNull,
  },
  { needed: ['startYear', 'startWeek'] },
);

const timeMap = recordOf<Stored.TimeMap>({
  ...labelled,
  ignoreHolidays: flag,
  defaultTimeMap: flag,
  templates: listOf(weekTemplate),
  exceptions: listOf(weekTemplate),
});

const criterionValue = recordOf<Stored.CriterionValue>({
  string: textOrNull,
  boolean: flagOrNull,
  includeFlexible: flagOrNull,
  number: numberOrNull,
  lowerBound: numberOrNull,
  upperBound: numberOrNull,
  list: orNull(listOf(text)),
});

const criterion = recordOf<Stored.Criterion>(
  { type: code, value: criterionValue },
  { needed: ['type'], otherwise: { value: {} } },
);

const filter = recordOf<Stored.AdvancedFilter>({
  ...labelled,
  criteria: orNull(listOf(criterion)),
  sort: codeOrNull,
  sortOrder: codeOrNull,
  isBoardFilter: flag,
});

const schedulingPrefs = recordOf<Stored.SchedulingPrefs>({
  slotLength: number,
  defaultMbl: number,
  windowLength: number,
  defaultTaskDuration: number,
  defaultPriorityLevel: number,
  smallTaskBuffer: numberOrNull,
  timeBlocked: flag,
  continueSeqScheduling: flag,
  sequentialOAAT: flag,
  autoPostponeMissed: flag,
  autoPostponeUnscheduled: flag,
  dontAutoPostponeOverDueDate: flag,
  ignoreBuffer: flag,
  ignoreTimeMap: flag,
  ignoreMBL: flag,
  ignoreBudget: flag,
  bufferOptions: recordOf<Stored.BufferOptions>({
    type: codeOrNull,
    percent: numberOrNull,
    fixed: numberOrNull,
  }),
  defaultBudget: recordOf<Field<Stored.SchedulingPrefs, 'defaultBudget'>>({
    maxDaily: numberOrNull,
    maxWeekly: numberOrNull,
  }),
});

const priorityLevel = recordOf<Stored.PriorityLevel>(
  { name: text, longName: text, priorityLevel: number, isDefault: flag, color },
  { needed: ['priorityLevel'], otherwise: { name: '' } },
);

const calendarSettings = recordOf<Stored.CalendarSettings>({
  dateFormat: code,
  timeFormat: code,
  startDayOfWeek: code,
  timezone: text,
});

const user = recordOf<Stored.User>({
  id,
  rootNode: id,
  inboxNode: id,
  tutorialNode: id,
  productTourNode: id,
  email: text,
  firstName: text,
  lastName: text,
  fullName: text,
  photo: text,
  theme: code,
  useNLP: flag,
  updatedAt: number,
  // An account without them counts as not set up, which keeps its user from the data. So wrong ones give way to the
  // defaults.
  calendarSettings: (value) => calendarSettings(value) ?? (value ? {} : undefined),
  schedulingPrefs,
  priorityLevels: listOf(priorityLevel),
  schedulingInfo: recordOf<Stored.SchedulingInfo>({
    suggestionCount: numberOrNull,
    lastScheduleTime: number,
    inProgress: flag,
  }),
  suggestionPrefs: recordOf<Field<Stored.User, 'suggestionPrefs'>>({ recurringLinearList: flag }),
  onBoardingInfo: recordOf<Field<Stored.User, 'onBoardingInfo'>>({
    dismiss: flag,
    skip: flag,
    onBoardingStep: code,
  }),
  asanaInfo: recordOf<Field<Stored.User, 'asanaInfo'>>({ accountId: text }),
  referral: recordOf<Field<Stored.User, 'referral'>>({ refereeCount: number, activeRefereeCount: number }),
});

/** By the name of the collection. */
export interface Collected {
  readonly tasks: Stored.Task;
  readonly plans: Stored.Plan;
  readonly planHistory: Stored.Plan & {
    readonly lastAction?: string;
    readonly completedAt?: number;
    readonly planId?: string;
    readonly removedIds?: readonly string[];
  };
  readonly events: Stored.CalendarEvent;
  readonly tags: Stored.Tag;
  readonly budgets: Stored.Budget;
  readonly timemaps: Stored.TimeMap;
  readonly filters: Stored.AdvancedFilter;
  readonly taskDetails: Stored.TaskDetails;
  readonly users: Stored.User;
}

export const kindOfCollection: { readonly [Name in keyof Collected]: Kind<Collected[Name]> } = {
  tasks: task,
  plans: recordOf<Stored.Plan>(planFields),
  planHistory: recordOf<Collected['planHistory']>({
    ...planFields,
    lastAction: code,
    completedAt: number,
    planId: id,
    removedIds: ids,
  }),
  events: event,
  tags: tag,
  budgets: recordOf<Stored.Budget>(labelled),
  timemaps: timeMap,
  filters: filter,
  taskDetails: recordOf<Stored.TaskDetails>({ ...owned, taskId: id, note: textOrNull }),
  users: user,
};
