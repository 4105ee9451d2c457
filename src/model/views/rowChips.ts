import type { CalendarEvent, SessionId, Task } from '@/core/documents';
import { getFirestoreDataByCollection } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { getDurationFromInput } from '@/model/plans/durations';
import { getIconShapeAndColor, type IconShapeAndColor } from '@/model/recurrence/statusIcon';
import { hasRecurringPlan } from '@/queries/planReadings';
import { getDueDate, hasPlan, isDoNotScheduled } from '@/queries/taskPredicates';

type MaybeTask = Task | null | undefined;

/** What decides on the chips of a row. Only a row that stands for an event or a session has the last ones. */
export interface ChipFacts {
  readonly task: MaybeTask;
  readonly hasRecurringPlan: boolean;
  readonly iconShapeAndColor: IconShapeAndColor;
  /** Those that exist. */
  readonly selectedTags: readonly unknown[] | undefined;
  /** Minutes. */
  readonly shownDuration: number | undefined;
  readonly event?: CalendarEvent | undefined;
  readonly eventDuration?: number | undefined;
  readonly isEventSkipped?: boolean;
  readonly hasTimeChip?: boolean;
}

/** Where a task can be captured, as far as there is an icon for it. */
export type CaptureSource = 'EVERNOTE' | 'ASANA' | 'ZAPIER';
const captureSources: readonly unknown[] = ['EVERNOTE', 'ASANA', 'ZAPIER'] satisfies CaptureSource[];

/** The chips of a row's second line in their order. The row draws just these, and the list makes room by them. */
const chips = {
  ON_HOLD: ({ task }) => Boolean(task?.zentConfig?.onHold),
  DEPENDENCIES: ({ task }) => Boolean(task?.dependencies?.length),
  SKIPPED: ({ isEventSkipped }) => Boolean(isEventSkipped),
  CAPTURE_SOURCE: ({ task }) => captureSources.includes(task?.captureType),
  CALENDAR_SOURCE: ({ event }) => Boolean(event?.externalCalendar?.type),
  TIME: ({ hasTimeChip }) => Boolean(hasTimeChip),
  PLAN: ({ hasRecurringPlan, iconShapeAndColor }) =>
    hasRecurringPlan || Boolean(iconShapeAndColor.iconShapeValue),
  TAGS: ({ selectedTags }) => Boolean(selectedTags?.length),
  NOTE: ({ task }) => Boolean(task?.shortNote),
  DURATION: ({ shownDuration, eventDuration }) => shownDuration !== undefined || eventDuration !== undefined,
  PINNED: ({ event }) => Boolean(event?.pinned),
  DUE_DATE: ({ task }) => Boolean(getDueDate(task)),
} satisfies Readonly<Record<string, (facts: ChipFacts) => boolean>>;

export type RowChip = keyof typeof chips;
const names = Object.keys(chips) as readonly RowChip[];

export const getRowChips = (facts: ChipFacts): readonly RowChip[] =>
  names.filter((name) => chips[name](facts));

/** The time of a parent is that of its subtasks, which show it in rows of their own. */
export const showsOwnDuration = (task: MaybeTask, hasChildren: boolean): boolean =>
  !hasChildren || Boolean(task?.zentConfig?.noInheritance);

/** A list asks for thousands of rows at once, so each fact waits until it is needed. */
class FactsOfTask implements ChipFacts {
  constructor(
    private readonly state: RootState,
    readonly task: Task,
    private readonly hasChildren: boolean,
  ) {}

  get hasRecurringPlan() {
    return hasRecurringPlan(this.task, this.state);
  }
  get iconShapeAndColor() {
    return getIconShapeAndColor(this.task);
  }
  get selectedTags() {
    const tags = getFirestoreDataByCollection(this.state, 'tags');
    return this.task.tagIds?.filter((id) => tags[id]);
  }
  get shownDuration() {
    if (!showsOwnDuration(this.task, this.hasChildren)) return undefined;
    const { taskDuration, taskDefaultDuration } = selectTaskDuration(this.state, { task: this.task });
    return taskDuration ?? taskDefaultDuration;
  }
}

/** Whether the row of a task, as it lies in a tree, has a second line. */
export function hasTagSnippet(state: RootState, task: MaybeTask, hasChildren: boolean): boolean {
  if (!task) return false;
  const facts = new FactsOfTask(state, task, hasChildren);
  return names.some((name) => chips[name](facts));
}

export const getTaskDurationValue = (
  ...minutes: readonly (number | null | undefined)[]
): number | undefined => minutes.find((value) => typeof value === 'number');

export interface DurationQuery {
  readonly task: MaybeTask;
  readonly planId?: string | null;
  readonly sessionId?: SessionId | null;
  readonly durationParam?: number | null;
}

/** The minutes that are left of a task, a plan or a session. Only work that gets scheduled has a default. */
export function selectTaskDuration(
  state: RootState,
  { task, planId, sessionId, durationParam }: DurationQuery,
) {
  const found = task ? getDurationFromInput(state, task, planId, sessionId) : undefined;
  const taskDuration = getTaskDurationValue(found?.duration?.remainingTime);
  const taskDefaultDuration =
    !isDoNotScheduled(task) && hasPlan(task) ? getTaskDurationValue(found?.defaultDuration) : undefined;
  const isTaskDefaultDuration =
    getTaskDurationValue(durationParam, taskDuration) === undefined && taskDefaultDuration !== undefined;
  return { taskDuration, taskDefaultDuration, isTaskDefaultDuration };
}
