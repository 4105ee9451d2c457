/*
 * Defines the icons that go with a task: its tag, flag, duration, notes, plan and state, together
 * with small controls such as arrows, plus and close. The table goes through `createIcons` once on
 * import, so the icons keep the same identity from render to render. Colours come from a palette
 * slot, except in `CloseIcon`, whose literal colour doesn't follow the theme. What can be set from
 * outside differs by entry: some list only `color`, `TagIcon` adds one `size`, and `FlagIcon`,
 * `PlanIcon`, `RecurringPlanIcon` and `TaskNoteIcon` list `width` and `height` separately.
 * `TagIcon` and `FlagIcon` alone set `zeroIsUsualSize`.
 */
import { createIcons } from './createIcons';

/**
 * In the path data an `m` after `z` counts from the start of the closed outline, so moving an
 * outline's start moves its holes too: in `TagIcon` (0.6, 2.5) plus (3.8, 0.55) puts the top of
 * the hole at (4.4, 3.05). That hole stays empty because it winds against the outline. `UnionIcon`
 * and `IntersectionIcon` share one outline of two overlapping squares; the latter adds two inner
 * paths that `evenOdd` cuts out, leaving the overlap from 5.75 to 12.25 filled within a rim of
 * 1.5. `BudgetIcon` shifts its quarter 1.6 right and up from the disc, which makes the gap.
 */
export const {
  TagIcon,
  BudgetIcon,
  TimeMapIcon,
  IntersectionIcon,
  UnionIcon,
  FlagIcon,
  DurationIcon,
  TimeBlockedIcon,
  PlanIcon,
  RecurringPlanIcon,
  TaskNoteIcon,
  TaskShortNoteIcon,
  OnHoldIcon,
  DependentIcon,
  PinIcon,
  CloseIcon,
  ArrowIcon,
  DoubleRightIcon,
  PlusIcon,
  MoreOptionsIcon,
  MarkCompleteCheckedCircleIcon,
} = createIcons({
  TagIcon: {
    size: [16, 16],
    slot: 'neutralShare8',
    inputs: ['color', 'size'],
    zeroIsUsualSize: true,
    shapes: [
      'M.6 2.5C.6 1.45 1.45.6 2.5.6h4.94c.42 0 .83.17 1.13.47l5.97 5.97a1.5 1.5 0 0 1 0 2.12l-5.38 5.38a1.5 1.5 0 0 1-2.12 0L1.07 8.57Q.6 8.1.6 7.44zm3.8.55a1.35 1.35 0 1 0 0 2.7 1.35 1.35 0 0 0 0-2.7',
    ],
  },
  BudgetIcon: {
    size: [16, 16],
    slot: 'neutralShare8',
    inputs: ['color'],
    shapes: ['M.4 8.6a7 7 0 0 1 7-7v7h7a7 7 0 0 1-14 0M9 .4A6.6 6.6 0 0 1 15.6 7H9z'],
  },
  TimeMapIcon: {
    size: [20, 16],
    slot: 'neutralShare8',
    shapes: [
      'M.3 3.04c0-.2.12-.39.31-.47l4.98-2A.3.3 0 0 1 6 .84V13.1a.3.3 0 0 1-.19.28L1.26 15.2a.7.7 0 0 1-.96-.65z',
      'M7.15.84a.3.3 0 0 1 .41-.27l5.1 2.05a.3.3 0 0 1 .19.28v12.26a.3.3 0 0 1-.41.27l-5.1-2.05a.3.3 0 0 1-.19-.28z',
      'M14 2.9a.3.3 0 0 1 .19-.28L18.74.8a.7.7 0 0 1 .96.65v11.52a.5.5 0 0 1-.31.47l-4.98 2a.3.3 0 0 1-.41-.27z',
    ],
  },
  IntersectionIcon: {
    size: [18, 18],
    slot: 'neutralShare7',
    shapes: [
      {
        path: 'M2.75 12.25a2.5 2.5 0 0 1-2.5-2.5v-7a2.5 2.5 0 0 1 2.5-2.5h7a2.5 2.5 0 0 1 2.5 2.5v3h3a2.5 2.5 0 0 1 2.5 2.5v7a2.5 2.5 0 0 1-2.5 2.5h-7a2.5 2.5 0 0 1-2.5-2.5v-3zm9.5-5v2.5a2.5 2.5 0 0 1-2.5 2.5h-2.5v3a1 1 0 0 0 1 1h7a1 1 0 0 0 1-1v-7a1 1 0 0 0-1-1zm-10.5 2.5a1 1 0 0 0 1 1h3v-2.5a2.5 2.5 0 0 1 2.5-2.5h2.5v-3a1 1 0 0 0-1-1h-7a1 1 0 0 0-1 1z',
        evenOdd: true,
      },
    ],
  },
  UnionIcon: {
    size: [18, 18],
    slot: 'neutralShare7',
    shapes: [
      {
        path: 'M2.75 12.25a2.5 2.5 0 0 1-2.5-2.5v-7a2.5 2.5 0 0 1 2.5-2.5h7a2.5 2.5 0 0 1 2.5 2.5v3h3a2.5 2.5 0 0 1 2.5 2.5v7a2.5 2.5 0 0 1-2.5 2.5h-7a2.5 2.5 0 0 1-2.5-2.5v-3z',
        evenOdd: true,
      },
    ],
  },
  FlagIcon: {
    size: [15, 16],
    slot: 'neutralShare8',
    inputs: ['color', 'useRedColor', 'width', 'height'],
    zeroIsUsualSize: true,
    shapes: [
      'M.2 15V1A.9.9 0 1 1 2 1v.7a6.6 6.6 0 0 1 6 0c1.8.8 3.5 1.2 5.7.4.6-.2 1.1.1 1.1.8v6.5c0 .5-.2.8-.7 1-2.2.9-4.1.6-6-.2a6.8 6.8 0 0 0-6.1.2V15a.9.9 0 1 1-1.8 0',
    ],
  },
  DurationIcon: {
    size: [10, 16],
    slot: 'neutralShare8',
    shapes: [
      'M.85 1.7a.85.85 0 0 1 0-1.7h8.3a.85.85 0 0 1 0 1.7H8.9v1.5c0 3.36-3.15 3.84-3.15 4.8S8.9 9.44 8.9 12.8v1.5h.25a.85.85 0 0 1 0 1.7H.85a.85.85 0 0 1 0-1.7h.25v-1.5c0-3.36 3.15-3.84 3.15-4.8S1.1 6.56 1.1 3.2V1.7zm1.4.01v.01l.47 3.07q.04.16.2.17h4.16a.2.2 0 0 0 .2-.17l.47-3.07-.01-.01z',
    ],
  },
  TimeBlockedIcon: {
    size: [18, 13],
    slot: 'neutralShare8',
    shapes: [
      'M1 2a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2zm.2 7A1.2 1.2 0 0 1 0 7.8V5.2C0 4.54.54 4 1.2 4h15.6c.66 0 1.2.54 1.2 1.2v2.6c0 .66-.54 1.2-1.2 1.2zM1 13a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2z',
    ],
  },
  PlanIcon: {
    size: [12, 12],
    slot: 'neutralShare8',
    inputs: ['color', 'width', 'height'],
    shapes: [
      'M1.8 12c-1 0-1.8-.8-1.8-1.8V3.1c0-1 .8-1.8 1.8-1.8h.74V.7a.7.7 0 1 1 1.4 0v.6h4.12V.7a.7.7 0 1 1 1.4 0v.6h.74c1 0 1.8.8 1.8 1.8v7.1c0 1-.8 1.8-1.8 1.8zm-.4-1.8c0 .22.18.4.4.4h8.4a.4.4 0 0 0 .4-.4V4.7a.4.4 0 0 0-.4-.4H1.8a.4.4 0 0 0-.4.4z',
    ],
  },
  RecurringPlanIcon: {
    size: [12, 16],
    slot: 'neutralShare4',
    inputs: ['color', 'width', 'height'],
    shapes: [
      'M11.98 10.42A6 6 0 1 1 5.8 3.9V2.72a.48.48 0 0 1 .78-.37l2.34 1.92a.56.56 0 0 1 0 .86L6.58 7.05a.48.48 0 0 1-.78-.37V5.5a4.4 4.4 0 1 0 4.58 4.78.8.8 0 1 1 1.6.14',
    ],
  },
  TaskNoteIcon: {
    size: [12, 8],
    slot: 'neutralShare8',
    inputs: ['color', 'width', 'height'],
    shapes: [
      'M.75 1.5a.75.75 0 0 1 0-1.5h10.5a.75.75 0 0 1 0 1.5zm0 3.25a.75.75 0 0 1 0-1.5h10.5a.75.75 0 0 1 0 1.5zM.75 8a.75.75 0 0 1 0-1.5h6a.75.75 0 0 1 0 1.5z',
    ],
  },
  TaskShortNoteIcon: {
    size: [16, 16],
    slot: 'neutralShare7',
    shapes: [
      'M2.9 12A2.4 2.4 0 0 1 .5 9.6V3.4A2.4 2.4 0 0 1 2.9 1h10.2a2.4 2.4 0 0 1 2.4 2.4v6.2a2.4 2.4 0 0 1-2.4 2.4H6.95l-2.7 2.6a.5.5 0 0 1-.85-.37V12zM4 5.55h8a.65.65 0 1 0 0-1.3H4a.65.65 0 1 0 0 1.3m0 3.2h5.4a.65.65 0 1 0 0-1.3H4a.65.65 0 1 0 0 1.3',
    ],
  },
  OnHoldIcon: {
    size: [16, 16],
    slot: 'neutralShare3',
    shapes: [
      'M.5 8a7.5 7.5 0 1 1 15 0 7.5 7.5 0 0 1-15 0m4.7-2.4v4.8a.8.8 0 1 0 1.6 0V5.6a.8.8 0 1 0-1.6 0m4 0v4.8a.8.8 0 1 0 1.6 0V5.6a.8.8 0 1 0-1.6 0',
    ],
  },
  DependentIcon: {
    size: [18, 16],
    slot: 'primaryShade6',
    shapes: [
      'M6.1 8q0-.8.39-1.45L4.25 4.53Q3.7 4.9 3 4.9a2.3 2.3 0 1 1 2.05-1.26L7.3 5.66a2.9 2.9 0 0 1 3.42 0l2.24-2.02a2.3 2.3 0 1 1 .8.9l-2.24 2a2.9 2.9 0 0 1 0 2.91l2.24 2.02q.55-.36 1.25-.37a2.3 2.3 0 1 1-2.05 1.26l-2.24-2.02a2.9 2.9 0 0 1-3.42 0l-2.24 2.02q.24.47.25 1.04a2.3 2.3 0 1 1-1.05-1.93L6.5 9.45A3 3 0 0 1 6.1 8',
    ],
  },
  PinIcon: {
    size: [16, 16],
    slot: 'neutralShare3',
    shapes: [
      'M9.42 2.5A1.33 1.33 0 0 1 11.3.63l4.07 4.08a1.33 1.33 0 1 1-1.88 1.88z',
      'M9.11 3.26a.2.2 0 0 1 .3.01l3.32 3.33c.08.07.08.2.01.29l-3.4 4.27a.22.22 0 0 1-.33.02l-4.19-4.2a.22.22 0 0 1 .02-.32z',
      'M1.67 8.07A1.22 1.22 0 1 1 3.4 6.35l6.27 6.26a1.22 1.22 0 0 1-1.72 1.72z',
      'M3.7 11.06a.1.1 0 0 1 .17-.01l1.08 1.08a.1.1 0 0 1 0 .16L.72 15.7a.3.3 0 0 1-.37-.01l-.04-.04a.3.3 0 0 1-.02-.37z',
    ],
  },
  CloseIcon: { size: [14, 16], color: '#102A43', shapes: [{ path: 'M2 3l10 10', stroke: 2, round: true }] },
  ArrowIcon: {
    size: [13, 8],
    slot: 'neutralShare6',
    inputs: ['color'],
    shapes: [
      'm5.86 7.14-5-5A.9.9 0 0 1 2.14.86L6.5 5.23 10.86.86a.9.9 0 0 1 1.28 1.28l-5 5a.9.9 0 0 1-1.28 0',
    ],
  },
  DoubleRightIcon: {
    size: [9, 8],
    slot: 'neutralShare6',
    shapes: [
      'M3.01 4 .51 1.5a.7.7 0 1 1 .98-1l3 3a.7.7 0 0 1 0 1l-3 3a.7.7 0 1 1-.98-1z',
      'm7.01 4-2.5-2.5a.7.7 0 1 1 .98-1l3 3a.7.7 0 0 1 0 1l-3 3a.7.7 0 1 1-.98-1z',
    ],
  },
  PlusIcon: {
    size: [12, 12],
    slot: 'neutralShare4',
    shapes: ['M5 5V1a1 1 0 0 1 2 0v4h4a1 1 0 0 1 0 2H7v4a1 1 0 0 1-2 0V7H1a1 1 0 0 1 0-2z'],
  },
  MoreOptionsIcon: {
    size: [12, 12],
    slot: 'neutralShare4',
    shapes: [
      'm1.55 4.2.03-.08-.61-1.07a.5.5 0 0 1 .07-.58l1.43-1.43c.16-.15.4-.18.58-.07l1.07.61.09-.03.32-1.2A.5.5 0 0 1 4.99 0H7c.22 0 .4.15.46.36l.32 1.19.1.03L8.94.97a.5.5 0 0 1 .58.07l1.43 1.43c.15.16.18.4.07.58l-.61 1.07.03.09 1.2.32c.2.05.35.24.35.46V7c0 .22-.15.4-.36.46l-1.19.32-.03.1.61 1.06c.11.19.08.42-.07.58l-1.43 1.43a.5.5 0 0 1-.58.07l-1.07-.61-.09.03-.32 1.2a.5.5 0 0 1-.46.35H5a.5.5 0 0 1-.46-.36l-.32-1.19-.1-.03-1.06.61a.5.5 0 0 1-.58-.07L1.04 9.53a.5.5 0 0 1-.07-.58l.61-1.07-.03-.09-1.2-.32A.5.5 0 0 1 0 7.01V5c0-.22.15-.4.36-.46zM6 3.85a2.16 2.16 0 1 0 0 4.32 2.16 2.16 0 0 0 0-4.32',
    ],
  },
  MarkCompleteCheckedCircleIcon: {
    size: [20, 20],
    slot: 'primaryShade6',
    shapes: [
      'M.5 10a9.5 9.5 0 1 1 19 0 9.5 9.5 0 0 1-19 0m4.7 1 2.64 2.66a1 1 0 0 0 1.42 0l5.3-5.3a1 1 0 0 0-1.42-1.42l-4.59 4.6-1.94-1.95a1 1 0 0 0-1.42 1.42',
    ],
  },
});
