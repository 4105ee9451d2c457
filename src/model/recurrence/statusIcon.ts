import type { Plan, SchedulingOutcome, SessionId, Task } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { IconColorValue, IconShapeValue, SchedulingStatus, SlackColor } from '@/core/vocabulary';
import {
  hasDirectPlan,
  hasPlan,
  hasPlanInDirectPlan,
  hasPlanInInheritedPlan,
  isOnHoldTask,
} from '@/queries/taskPredicates';
import { getSessionProps } from './exceptions';

type MaybeTask = Task | null | undefined;
type MaybePlan = Plan | null | undefined;
type MaybeSession = SessionId | null | undefined;

const { UNSCHEDULED, SCHEDULED, OUT_OF_RANGE, BACKLOG, ON_HOLD, MISSED_PLAN } = SchedulingStatus;
const {
  BROKEN_CALENDAR,
  HAND,
  RIGHT_ARROW,
  HOURGLASS,
  BROKEN_ARROW,
  CALENDAR,
  FLEXIBLE,
  DIM_CALENDAR,
  EVENT_CHIP,
  UNSCHEDULED_CHIP,
  MISSED_CHIP,
} = IconShapeValue;
const { GREEN, YELLOW, RED, GREY, LIGHT_GREY } = IconColorValue;

/** By the scheduler's verdict: the usual shape, and the one for work that its zone's budget has no room for. */
type Shapes = Readonly<Record<string, readonly [usual: IconShapeValue, outOfBudget?: IconShapeValue]>>;

const shapesOfPlans: Shapes = {
  [UNSCHEDULED]: [BROKEN_CALENDAR, HAND],
  [OUT_OF_RANGE]: [RIGHT_ARROW],
  [ON_HOLD]: [HOURGLASS],
  [BACKLOG]: [RIGHT_ARROW, RIGHT_ARROW],
  [MISSED_PLAN]: [BROKEN_ARROW],
  [SCHEDULED]: [CALENDAR],
};

const shapesOfSessions: Shapes = {
  [UNSCHEDULED]: [BROKEN_CALENDAR, HAND],
  [OUT_OF_RANGE]: [RIGHT_ARROW, RIGHT_ARROW],
  [ON_HOLD]: [HOURGLASS],
  [MISSED_PLAN]: [BROKEN_ARROW],
  [SCHEDULED]: [CALENDAR],
};

/** For tasks that follow the plan of an ancestor, which shows the plan's own icon. */
const shapesOfFollowers: Shapes = {
  [UNSCHEDULED]: [UNSCHEDULED_CHIP, UNSCHEDULED_CHIP],
  [OUT_OF_RANGE]: [RIGHT_ARROW, RIGHT_ARROW],
  [ON_HOLD]: [UNSCHEDULED_CHIP],
  [MISSED_PLAN]: [MISSED_CHIP],
  [SCHEDULED]: [EVENT_CHIP],
};

const colors: Readonly<Partial<Record<IconShapeValue, IconColorValue>>> = {
  [BROKEN_CALENDAR]: RED,
  [HAND]: GREY,
  [RIGHT_ARROW]: GREY,
  [BROKEN_ARROW]: RED,
  [HOURGLASS]: GREY,
  [UNSCHEDULED_CHIP]: RED,
  [MISSED_CHIP]: RED,
};

/** For what is scheduled: the less room is left, the redder. */
const colorsOfSlack: Readonly<Record<string, IconColorValue>> = {
  [SlackColor.GREEN]: GREEN,
  [SlackColor.YELLOW]: YELLOW,
  [SlackColor.RED]: RED,
};

/** What is to be shown of the scheduler's verdict on an item, and with which shapes. */
interface Verdict {
  readonly outcome: SchedulingOutcome | null | undefined;
  readonly shapes: Shapes;
}

/** The next schedule hasn't heard yet that the hold is over. */
const withoutFormerHold = (task: MaybeTask, outcome: Verdict['outcome']): Verdict['outcome'] =>
  outcome?.invalid && outcome.status === ON_HOLD && !isOnHoldTask(task) ? undefined : outcome;

function getVerdict(task: MaybeTask, plan: MaybePlan, sessionId: MaybeSession): Verdict | undefined {
  if (isSession(sessionId)) {
    const outcome = getSessionProps(task, sessionId).exception?.schedulingOutcome;
    if (!outcome) return undefined;
    const { status, slack } = outcome;
    return {
      outcome: { ...outcome, status: status ?? SCHEDULED, slack: slack ?? SlackColor.GREEN, flexible: false },
      shapes: shapesOfSessions,
    };
  }
  if (plan) {
    const isFollowed = hasPlanInDirectPlan(plan.id, task) || hasPlanInInheritedPlan(plan.id, task);
    if (!isFollowed) return undefined;
    return { outcome: withoutFormerHold(task, plan.schedulingOutcome), shapes: shapesOfPlans };
  }
  const outcome = withoutFormerHold(task, task?.schedulingOutcome);
  if (hasDirectPlan(task)) return { outcome, shapes: shapesOfPlans };
  return hasPlan(task) && outcome?.status ? { outcome, shapes: shapesOfFollowers } : undefined;
}

/** All fields are absent where no icon applies. */
export interface IconShapeAndColor {
  readonly iconShapeValue?: IconShapeValue;
  readonly iconColorValue?: IconColorValue;
  /** Start of the task's first event, for the chip that shows it. */
  readonly eventStart?: string;
}

/** The icon that says what the scheduler decided about the session, else the plan, else the task. */
export function getIconShapeAndColor(
  task: MaybeTask,
  plan?: MaybePlan,
  sessionId?: MaybeSession,
  firstStart = task?.schedulingOutcome?.firstEventStartTime,
): IconShapeAndColor {
  const verdict = getVerdict(task, plan, sessionId);
  if (!verdict) return {};
  const { status, unscheduledReason, slack, invalid, flexible } = verdict.outcome ?? {};
  // Waits for the next scheduling.
  if (!status) return { iconShapeValue: DIM_CALENDAR, iconColorValue: GREY };
  const [usual, outOfBudget] = verdict.shapes[status] ?? [];
  const shape = unscheduledReason === 'OUT_OF_BUDGET' ? outOfBudget : usual;
  const color = shape && (colors[shape] ?? colorsOfSlack[slack ?? '']);
  return {
    iconShapeValue: shape === CALENDAR && flexible ? FLEXIBLE : shape,
    iconColorValue: invalid ? LIGHT_GREY : color,
    eventStart: shape === EVENT_CHIP ? firstStart : undefined,
  };
}
