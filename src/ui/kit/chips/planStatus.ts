/*
 * Turns the scheduler's verdict into what is drawn: a pair of icons or a text, a colour and a
 * tooltip. The table by shape is the base, and the table by status number points to coloured
 * copies of its entries. The lookup tries recurrence, then the number, then the shape, and the
 * first that applies decides. Results can be entries of the tables themselves, so callers must not
 * change them.
 */
import type { ComponentType } from 'react';
import type { IconColorValue, IconShapeValue } from '@/core/vocabulary';
import {
  BrokenArrowIcon,
  BrokenArrowIcon2x,
  BrokenCalendarIcon,
  BrokenCalendarIcon2x,
  CalendarIcon,
  CalendarIcon2x,
  FlexibleScheduleIcon,
  HandIcon,
  HandIcon2x,
  HourglassIcon,
  HourglassIcon2x,
  PlanStatusRightArrowIcon,
  PlanStatusRightArrowIcon2x,
  RecurringPlanIcon,
  RecurringPlanIcon2x,
} from '@/ui/kit/icons';

type Icon = ComponentType<{ readonly iconColorValue?: IconColorValue; readonly color?: string }>;

export interface PlanStatus {
  /** The normal and the large one. Without icons the status is a text. */
  readonly icons?: readonly [Icon, Icon];
  readonly text?: string;
  readonly color?: IconColorValue;
  readonly toolTipText: string;
}

const WAITING = 'Waiting for Update Schedule';
/**
 * Two shapes share this pair, so without a colour only the tooltip tells them apart.
 */
const calendar = [CalendarIcon, CalendarIcon2x] as const;

/**
 * The Record type makes the compiler ask for an entry when a shape is added, which the lookup by
 * shape relies on.
 */
const byShape: Readonly<Record<IconShapeValue, PlanStatus>> = {
  BROKEN_CALENDAR: { icons: [BrokenCalendarIcon, BrokenCalendarIcon2x], toolTipText: 'Cannot schedule' },
  HAND: { icons: [HandIcon, HandIcon2x], toolTipText: 'Out of budget' },
  RIGHT_ARROW: {
    icons: [PlanStatusRightArrowIcon, PlanStatusRightArrowIcon2x],
    toolTipText: 'Will schedule later',
  },
  BROKEN_ARROW: { icons: [BrokenArrowIcon, BrokenArrowIcon2x], toolTipText: 'Missed the plan' },
  HOURGLASS: { icons: [HourglassIcon, HourglassIcon2x], toolTipText: 'On hold' },
  DIM_CALENDAR: { icons: calendar, toolTipText: WAITING },
  FLEXIBLE: { icons: [FlexibleScheduleIcon, FlexibleScheduleIcon], toolTipText: 'Scheduled' },
  CALENDAR: { icons: calendar, toolTipText: 'Scheduled' },
  EVENT_CHIP: { text: '√ ', toolTipText: 'Scheduled' },
  MISSED_CHIP: { text: 'Missed', toolTipText: 'Missed' },
  UNSCHEDULED_CHIP: { text: 'Unscheduled', toolTipText: 'Unscheduled' },
};

/**
 * The spread makes a copy, so the fixed colour doesn't get into the entry by shape, whose colour
 * comes from the input.
 */
const missed: PlanStatus = { ...byShape.BROKEN_ARROW, color: 'RED' };
const unscheduled: PlanStatus = { ...byShape.BROKEN_CALENDAR, color: 'RED' };
const outOfBudget: PlanStatus = { ...byShape.HAND, color: 'YELLOW' };

/** By the status number of a suggestion. */
const byCode: Readonly<Record<number, PlanStatus>> = {
  1: missed,
  2: missed,
  3: unscheduled,
  4: unscheduled,
  5: outOfBudget,
  6: outOfBudget,
  7: { ...byShape.CALENDAR, color: 'RED' },
};

interface StatusInput {
  readonly isRecurring?: boolean | null;
  readonly code?: number | null;
  readonly iconShapeValue?: IconShapeValue | null;
  readonly iconColorValue?: IconColorValue | null;
  /** Leaves out the texts, but for "Unscheduled". */
  readonly ignoreText?: boolean;
  /** The date after the check mark. */
  readonly iconShapeText?: string;
}

/** How the scheduler's verdict is drawn and what it is called. No value where nothing is drawn. */
export function getIconAndText(input: StatusInput): PlanStatus | undefined {
  const {
    isRecurring,
    code,
    iconShapeValue: shape,
    iconColorValue: color,
    ignoreText,
    iconShapeText,
  } = input;
  if (isRecurring) return { icons: [RecurringPlanIcon, RecurringPlanIcon2x], toolTipText: 'Recurring task' };
  // A known number ignores the shape and colour of the input: code 3 with HAND gives the red
  // broken calendar. Zero, or a number without an entry such as 8, goes on to the shape.
  if (code && byCode[code]) return byCode[code];
  if (!shape || (ignoreText && (shape === 'EVENT_CHIP' || shape === 'MISSED_CHIP'))) return undefined;
  // Grey means that the plan isn't settled yet: FLEXIBLE in LIGHT_GREY keeps its icon, but its
  // tooltip changes from "Scheduled" to the waiting text.
  const isWaiting =
    (shape === 'FLEXIBLE' || shape === 'CALENDAR') && (color === 'GREY' || color === 'LIGHT_GREY');
  // Later spreads overwrite earlier ones, and spreading false adds nothing. EVENT_CHIP with
  // "Today" becomes "√ Today"; without a date only the check mark and its space remain.
  return {
    ...byShape[shape],
    color: color ?? undefined,
    ...(isWaiting && { toolTipText: WAITING }),
    ...(shape === 'EVENT_CHIP' && { text: `√ ${iconShapeText ?? ''}` }),
  };
}
