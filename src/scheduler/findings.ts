import { convertToValidDateTimeFormat } from '@/core/dates';
import type { Plan, SchedulingOutcome, SessionId } from '@/core/documents';
import { SchedulingStatus, SlackColor } from '@/core/vocabulary';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { getEndOfSession } from '@/model/recurrence/timeFrame';
import { getDueDate } from '@/queries/taskPredicates';
import type { Grid } from './grid';
import { hasSessions, isFixedPlan, type Node } from './outline';
import { hasForgottenSession, hasLaterSession } from './sessions';
import { getLastDay, getSpan, never } from './spans';
import type { Unit } from './units';
import type { Verdict } from './verdicts';

const { BACKLOG, MISSED_PLAN, OUT_OF_RANGE, SCHEDULED, UNSCHEDULED } = SchedulingStatus;
const { RED, YELLOW, GREEN, GRAY } = SlackColor;

/** The outcome of a unit, or of a series that has none at present. */
export interface Finding {
  readonly node: Node;
  readonly plan: Plan;
  readonly sessionId?: SessionId;
  readonly outcome: SchedulingOutcome;
  /** It lies on days other than its plan's, from which the client would tell a session's status. */
  readonly isMoved?: boolean;
}

/** An outcome holds only what applies. */
function compact(outcome: SchedulingOutcome): SchedulingOutcome {
  return Object.fromEntries(Object.entries(outcome).filter(([, value]) => value));
}

export function describeUnit(unit: Unit, verdict: Verdict): Finding {
  const { node, plan, sessionId, range } = unit;
  const { status, shortage } = verdict;
  const blocks = [...verdict.kept, ...verdict.placed];
  const hasBlocks = blocks.length > 0;
  const start = Math.min(...blocks.map((block) => block.start));
  const end = Math.max(...blocks.map((block) => block.end));
  const due = sessionId ? never : getSpan({ end: getDueDate(node.task) }).end;
  const isLate = end > due || Boolean(verdict.isEndLifted && end > range.end);
  const outcome = compact({
    status,
    unscheduledReason: verdict.reason,
    firstEventStartTime: hasBlocks ? convertToValidDateTimeFormat(start) : undefined,
    slack: hasBlocks ? getSlack(plan, getLastDay(Math.min(range.end, due)) - getLastDay(end)) : undefined,
    flexible: !sessionId && !plan.start && !plan.end,
    partiallyScheduled: hasBlocks && shortage > 0,
    timeShortage: shortage,
    sequentialLimit: verdict.isLimitedBySequence,
    conflictingDependencyOwner: verdict.conflictingTaskId,
    hot: isHot(unit, status, isLate),
  });
  const isMoved = hasBlocks && (start < range.start || end > getStatedEnd(unit));
  return { node, plan, sessionId, outcome, isMoved };
}

/** As the client reads it: a session that begins later doesn't end later. */
const getStatedEnd = ({ sessionId, plan, node, range }: Unit): number =>
  sessionId
    ? getEndOfSession(sessionId, getSessionProps(node.task, sessionId).exception, plan) + 1
    : range.end;

function getSlack(plan: Plan, days: number): SlackColor {
  if (isFixedPlan(plan)) return GRAY;
  if (days <= 0) return RED;
  return days <= 2 ? YELLOW : GREEN;
}

function isHot({ plan, sessionId }: Unit, status: SchedulingStatus, isLate: boolean): boolean {
  const pattern = sessionId && plan.recurrencePattern;
  if (status === MISSED_PLAN) return !pattern?.ignoreMissed;
  if (status === UNSCHEDULED) return !pattern?.ignoreUnscheduled;
  return status === SCHEDULED && isLate;
}

export const describeIdleSeries = (node: Node, plan: Plan, grid: Grid): Finding => ({
  node,
  plan,
  outcome: hasLaterSession(node.task, plan, grid)
    ? { status: OUT_OF_RANGE }
    : hasForgottenSession(node.task, plan, grid)
      ? { status: MISSED_PLAN }
      : { status: BACKLOG, unscheduledReason: 'NO_MORE_SESSIONS' },
});

const worstStatusFirst: readonly unknown[] = [MISSED_PLAN, UNSCHEDULED, OUT_OF_RANGE, SCHEDULED, BACKLOG];
const leastSlackFirst = [RED, YELLOW, GREEN, GRAY];

/** Every series has sessions behind it and ahead of it. They only speak for it where no others do. */
function getRank({ plan, sessionId, outcome: { status } }: Finding): number {
  const isAside = hasSessions(plan) && (!sessionId || status === MISSED_PLAN || status === OUT_OF_RANGE);
  return worstStatusFirst.indexOf(status) + (isAside ? worstStatusFirst.length : 0);
}

/** What the findings come to for a task, or for one of its plans. No value without any. */
export function sumUp(node: Node, findings: readonly Finding[]): SchedulingOutcome | undefined {
  if (findings.length === 0) return undefined;
  const worst = findings.reduce((a, b) => (getRank(b) < getRank(a) ? b : a));
  const outcomes = findings.map(({ outcome }) => outcome);
  const [firstEventStartTime] = outcomes.flatMap((outcome) => outcome.firstEventStartTime ?? []).sort();
  const timeShortage = outcomes.reduce((sum, outcome) => sum + (outcome.timeShortage ?? 0), 0);
  return compact({
    ...worst.outcome,
    firstEventStartTime,
    slack: leastSlackFirst.find((color) => outcomes.some(({ slack }) => slack === color)),
    flexible: outcomes.every(({ flexible }) => flexible),
    partiallyScheduled: Boolean(firstEventStartTime && timeShortage) && worst.outcome.status !== SCHEDULED,
    timeShortage,
    indirect: worst.node !== node,
    recurring: hasSessions(worst.plan),
    hot: outcomes.some(({ hot }) => hot),
  });
}
