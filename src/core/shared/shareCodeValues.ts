import type { AdvancedFilter, Task, User } from '@/core/documents';
import type { Persistor } from '@/core/store/snapshot';
import type { AgendaRow } from '@/core/store/state';
import type { DeviceKind } from '@/core/vocabulary';
import type { DeviceInfo } from '@/platform/device/types';
import type { Stop } from '@/platform/documents/types';
import type { ErrorReporter } from '@/platform/reports/types';
import type { FirebaseApp } from '@/platform/types';

export interface LoggingTools {
  readonly Sentry: ErrorReporter;
  readonly Platform: Pick<DeviceInfo, 'os' | 'systemVersion'>;
  readonly DeviceInfo: DeviceInfo;
  readonly device: DeviceKind;
  readonly getFirebase: () => FirebaseApp;
}

/** An upload that has not been written to its task yet. */
export interface AttachmentInProgress {
  readonly name: string;
  /** The storage path, which tells a task's uploads apart. */
  readonly link: string;
  readonly snapshot: { cancel(): unknown };
  /** 0 to 100, not rounded. */
  readonly percentage: number;
  /** Epoch milliseconds of the upload's start. */
  readonly epochTime: number;
}

export interface OnBoardingTemp {
  readonly name: string;
  readonly timezone: string | null;
  readonly hasScheduled: boolean;
  readonly step: number;
}

/** Epoch milliseconds; infinite where nothing has asked. */
export interface AskedSince {
  readonly completedTasks: number;
  readonly events: number;
}

/** What belongs to one account's data and must not reach the next account that signs in. */
interface AccountValues {
  /** The hidden task that stands for the selection while several tasks are edited together. */
  taskIdOfFakeTaskInMultiSelect: string | null;
  /** Found by its id here until the listener of completed tasks delivers it. */
  lastCompletedTask: Task | null;
  /** The task the outline was last rooted at, the inbox left out. */
  lastTreeRoot: string | null;
  defaultTimeMapId: string | null;
  /** From the id of the task last added in the agenda to the id its row is to take. */
  lastAddedInAgenda: Readonly<Record<string, string>>;
  /** The rows that the agenda was last built of. Those that say the same the next time stay. */
  agendaRows: readonly AgendaRow[];
  /** The filter that the priority board was last prepared with. */
  boardLastFilterObjectInShareCode: FilterObject;
  /** The name of the filter that was last put on the priority board without being saved. */
  boardFilterName: string | null;
  /** The filter that the filter engine last applied. */
  filterObject: FilterObject;
  /** From when on the store is to hold what is over, beyond the days that it always holds. */
  askedSince: AskedSince;
}

/** A saved filter, or one from the editor that has no id yet. Empty for none. */
export type FilterObject = Readonly<Partial<AdvancedFilter>>;

/** What the application store does not hold. Any module reads and assigns the fields directly. */
export interface SharedValues extends AccountValues {
  /** From store key to the stop function of the listener that runs for it. */
  unsubscribe: Record<string, Stop | null>;
  /** The user's document as last delivered. It outlives the sign-out, until the next one arrives. */
  user: User | null;
  /** Epoch milliseconds at which a listener last delivered data or a reschedule request succeeded. */
  lastUpdateTimestampInData: number | null;
  /**
   * Set by every write and cleared when a view is computed anew. Meanwhile Suggestions keeps the rows
   * that no longer belong there, so that none vanishes under the user's finger.
   */
  keepFilteredData: boolean;
  /** Empty until start-up has filled it. */
  loggingTools: Partial<LoggingTools>;
  firebase: FirebaseApp | null;
  persistor: Persistor | null;
  /** Turns the console trace on. */
  useConsole: boolean;
  /** The documents that this client deleted, each once. Writes to them are skipped. */
  deletedItemIds: readonly string[];
  /** From task id to the task's running uploads. */
  inProgressAttachments: Record<string, readonly AttachmentInProgress[]>;
  /** 0 for Sunday to 6 for Saturday. */
  startOfWeekIndex: number | null;
  onBoardingTemp: OnBoardingTemp;
}

export const emptyOnBoardingTemp: OnBoardingTemp = {
  name: '',
  timezone: null,
  hasScheduled: false,
  step: 0,
};

const emptyAccountValues = (): AccountValues => ({
  taskIdOfFakeTaskInMultiSelect: null,
  lastCompletedTask: null,
  lastTreeRoot: null,
  defaultTimeMapId: null,
  lastAddedInAgenda: {},
  agendaRows: [],
  boardLastFilterObjectInShareCode: {},
  boardFilterName: null,
  filterObject: {},
  askedSince: { completedTasks: Infinity, events: Infinity },
});

export const ShareCodeValues: SharedValues = {
  ...emptyAccountValues(),
  unsubscribe: {
    plans: null,
    events: null,
    taskDetails: null,
    timemaps: null,
    tasks: null,
    completedTasks: null,
    subTasks: null,
    tags: null,
    headerDetails: null,
    budgets: null,
    users: null,
  },
  user: null,
  lastUpdateTimestampInData: null,
  keepFilteredData: false,
  loggingTools: {},
  firebase: null,
  persistor: null,
  useConsole: false,
  deletedItemIds: [],
  inProgressAttachments: {},
  startOfWeekIndex: null,
  onBoardingTemp: emptyOnBoardingTemp,
};

export const getInboxNodeId = (): string | undefined => ShareCodeValues.user?.inboxNode;

export function clearSharedValuesAfterSignOut(): void {
  Object.assign(ShareCodeValues, emptyAccountValues());
}
