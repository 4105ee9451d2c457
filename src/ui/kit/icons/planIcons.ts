/*
 * Turns a table of vector drawings into the icons for planning by day or week, deferring, skipping
 * and the progress of a recurring plan. One call of `createIcons`, made when the module loads,
 * takes the whole table, and the export picks the results out by key, so a key and its exported
 * name have to change together. In an entry `size` is width, then height: `Defer1DayIcon` has [2,
 * 8] around a rect of 2 by 8. The shapes are laid out in those units, so a new size needs redrawn
 * shapes. Plain path data stands as a string; a stroke, rect, circle or `evenOdd` needs an object.
 */
import { createIcons } from './createIcons';

/**
 * `TodayIcon` is `TomorrowIcon` plus a half disc wound the other way, which SVG's default nonzero
 * rule leaves empty. The defer bars share a baseline: in `Defer2DayIcon` they span y 3 to 11 and 0
 * to 11, and `Defer1WeekIcon` adds a bar 1 wide to the three of `Defer3DayIcon`. The progress arcs
 * keep the radius of 22 but have boxes of their own: step one turns 120 degrees about (1.5, 25),
 * step two about 234 degrees about (19.5, 25), while the full circle is centred on (24, 24). Laid
 * over it at natural size, step one has to move 22.5 right and 1 up.
 */
export const {
  TodayIcon,
  TomorrowIcon,
  ThisWeekIcon,
  NextWeekIcon,
  FlexibleIcon,
  StartFromIcon,
  PlanCalendarArrowIcon,
  PlanTagCloseIcon,
  PlanSummaryEditIcon,
  PlanSummaryDeleteIcon,
  SkipIcon,
  DeferIcon,
  Defer1DayIcon,
  Defer2DayIcon,
  Defer3DayIcon,
  Defer1WeekIcon,
  DeferSomedayIcon,
  DeferDatePickerIcon,
  ViewSessionSkipIcon,
  ViewSessionDeferIcon,
  RecurringProgressEmptyCircle,
  RecurringProgressStepOneCircle,
  RecurringProgressStepTwoCircle,
  RecurringProgressStepThreeCircle,
} = createIcons({
  TodayIcon: {
    size: [18, 18],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M4.75 9a4.25 4.25 0 1 1 8.5 0 4.25 4.25 0 0 1-8.5 0M9 6.25a2.75 2.75 0 0 0 0 5.5zM9.8.9v1.4a.8.8 0 1 1-1.6 0V.9a.8.8 0 1 1 1.6 0m5.5 2.94-1 .99a.8.8 0 1 1-1.13-1.13l1-1a.8.8 0 1 1 1.12 1.14m1.8 5.96h-1.4a.8.8 0 1 1 0-1.6h1.4a.8.8 0 1 1 0 1.6m-2.94 5.5-.99-1a.8.8 0 1 1 1.13-1.13l1 1a.8.8 0 1 1-1.14 1.12M8.2 17.1v-1.4a.8.8 0 1 1 1.6 0v1.4a.8.8 0 1 1-1.6 0m-5.5-2.94 1-.99a.8.8 0 1 1 1.13 1.13l-1 1a.8.8 0 1 1-1.12-1.14M.9 8.2h1.4a.8.8 0 1 1 0 1.6H.9a.8.8 0 1 1 0-1.6m2.94-5.5.99 1A.8.8 0 1 1 3.7 4.83l-1-1a.8.8 0 1 1 1.14-1.12',
    ],
  },
  TomorrowIcon: {
    size: [18, 18],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M4.75 9a4.25 4.25 0 1 1 8.5 0 4.25 4.25 0 0 1-8.5 0M9.8.9v1.4a.8.8 0 1 1-1.6 0V.9a.8.8 0 1 1 1.6 0m5.5 2.94-1 .99a.8.8 0 1 1-1.13-1.13l1-1a.8.8 0 1 1 1.12 1.14m1.8 5.96h-1.4a.8.8 0 1 1 0-1.6h1.4a.8.8 0 1 1 0 1.6m-2.94 5.5-.99-1a.8.8 0 1 1 1.13-1.13l1 1a.8.8 0 1 1-1.14 1.12M8.2 17.1v-1.4a.8.8 0 1 1 1.6 0v1.4a.8.8 0 1 1-1.6 0m-5.5-2.94 1-.99a.8.8 0 1 1 1.13 1.13l-1 1a.8.8 0 1 1-1.12-1.14M.9 8.2h1.4a.8.8 0 1 1 0 1.6H.9a.8.8 0 1 1 0-1.6m2.94-5.5.99 1A.8.8 0 1 1 3.7 4.83l-1-1a.8.8 0 1 1 1.14-1.12',
    ],
  },
  ThisWeekIcon: {
    size: [14, 16],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M2 16a2 2 0 0 1-2-2V3.5c0-1.1.9-2 2-2h1.03V.75a.75.75 0 0 1 1.5 0v.75h4.94V.75a.75.75 0 0 1 1.5 0v.75H12a2 2 0 0 1 2 2V14a2 2 0 0 1-2 2zm-.5-2c0 .28.22.5.5.5h10a.5.5 0 0 0 .5-.5V5.4a.5.5 0 0 0-.5-.5H2a.5.5 0 0 0-.5.5zM8 12.5a.6.6 0 0 1-.6-.6V9.8c0-.33.27-.6.6-.6h2.1c.33 0 .6.27.6.6v2.1a.6.6 0 0 1-.6.6z',
    ],
  },
  NextWeekIcon: {
    size: [18, 12],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M.05 10.89A6.15 6.15 0 0 1 6.2 4.95h.69L5.07 3.13a.75.75 0 0 1 1.06-1.06l3.1 3.1c.3.3.3.77 0 1.06l-3.1 3.1a.75.75 0 0 1-1.06-1.06l1.82-1.82H6.2a4.65 4.65 0 0 0-4.65 4.49.75.75 0 0 1-1.5-.05M12.6 5.7l-2.12-2.12a.75.75 0 0 1 1.06-1.06l2.65 2.65c.3.3.3.77 0 1.06l-2.65 2.65a.75.75 0 0 1-1.06-1.06zm3.55 0-2.12-2.12a.75.75 0 0 1 1.06-1.06l2.65 2.65c.3.3.3.77 0 1.06l-2.65 2.65a.75.75 0 0 1-1.06-1.06z',
    ],
  },
  FlexibleIcon: {
    size: [17, 18],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M8.18.77q.32-.15.64 0l6.92 3.59a.5.5 0 0 1 0 .88l-6.92 3.6a.7.7 0 0 1-.64 0l-6.92-3.6a.5.5 0 0 1 0-.88zm-.04 12.59L.85 9.56a.75.75 0 0 1 .7-1.33l6.95 3.62 6.95-3.62a.75.75 0 1 1 .7 1.34l-7.3 3.79a.8.8 0 0 1-.7 0m0 4-7.29-3.8a.75.75 0 0 1 .7-1.33l6.95 3.62 6.95-3.62a.75.75 0 1 1 .7 1.34l-7.3 3.79a.8.8 0 0 1-.7 0',
    ],
  },
  StartFromIcon: {
    size: [17, 10],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M11.55 5.8H.8a.8.8 0 1 1 0-1.6h10.75L9.5 2.17a.8.8 0 1 1 1.14-1.14l3.4 3.4a.8.8 0 0 1 0 1.14l-3.4 3.4A.8.8 0 1 1 9.5 7.83zm3.85 3.4V.8a.8.8 0 1 1 1.6 0v8.4a.8.8 0 1 1-1.6 0',
    ],
  },
  PlanCalendarArrowIcon: {
    size: [13, 17],
    slot: 'primaryShade2',
    shapes: [
      {
        path: 'm7.59 8.5-3.9-3.9a1 1 0 0 1 1.42-1.4l4.6 4.6a1 1 0 0 1 0 1.4l-4.6 4.6a1 1 0 0 1-1.42-1.4z',
        evenOdd: true,
      },
    ],
  },
  PlanTagCloseIcon: {
    size: [14, 15],
    slot: 'neutralShare1',
    shapes: [
      { path: 'M2.5 3l9 9', stroke: 2, round: true },
      { path: 'M11.5 3l-9 9', stroke: 2, round: true },
    ],
  },
  PlanSummaryEditIcon: {
    size: [14, 14],
    slot: 'neutralShare6',
    inputs: ['color'],
    shapes: [
      'M1.14 13.31a.36.36 0 0 1-.45-.45l1.3-4.37a.4.4 0 0 1 .1-.17L6.7 3.7l3.6 3.6-4.62 4.62a.4.4 0 0 1-.17.1zm6.34-10.4 1.74-1.73a.96.96 0 0 1 1.36 0l2.24 2.24c.38.38.38.98 0 1.36l-1.74 1.74z',
    ],
  },
  PlanSummaryDeleteIcon: {
    size: [11, 14],
    slot: 'neutralShare6',
    inputs: ['color'],
    shapes: [
      'M2.81 2.38V1.26C2.81.56 3.37 0 4.07 0h2.86c.7 0 1.26.56 1.26 1.26v1.12h2.11a.7.7 0 1 1 0 1.4H.7a.7.7 0 1 1 0-1.4zm4.19 0v-.85a.2.2 0 0 0-.2-.2H4.2a.2.2 0 0 0-.2.2v.85zM.96 4.98a.4.4 0 0 1 .4-.43h8.28a.4.4 0 0 1 .4.43l-.5 7.68A1.43 1.43 0 0 1 8.13 14H2.88c-.75 0-1.38-.59-1.43-1.34zm2.55 1.46v5.67a.5.5 0 0 0 1 0V6.44a.5.5 0 0 0-1 0m2.97 0v5.67a.5.5 0 0 0 1 0V6.44a.5.5 0 0 0-1 0',
    ],
  },
  SkipIcon: {
    size: [12, 12],
    slot: 'neutralShare6',
    inputs: ['color'],
    shapes: [
      'M.8 2.46a1 1 0 0 1 1.55-.84l5.5 3.63a.9.9 0 0 1 0 1.5l-5.5 3.63A1 1 0 0 1 .8 9.54zM10 10.5v-9a.9.9 0 1 1 1.8 0v9a.9.9 0 1 1-1.8 0',
    ],
  },
  DeferIcon: {
    size: [16, 16],
    slot: 'neutralShare6',
    inputs: ['color'],
    shapes: [
      {
        path: 'M.5 8a7.5 7.5 0 1 1 15 0 7.5 7.5 0 0 1-15 0m6.75-4.1v4.39a.8.8 0 0 0 .38.66l2.9 1.7a.75.75 0 1 0 .75-1.3L8.75 7.87V3.9a.75.75 0 0 0-1.5 0',
        evenOdd: true,
      },
    ],
  },
  Defer1DayIcon: { size: [2, 8], slot: 'neutralShare5', shapes: [{ rect: [0, 0, 2, 8] }] },
  Defer2DayIcon: { size: [5, 11], slot: 'neutralShare5', shapes: ['M0 3h2v8h-2z', 'M3 0h2v11h-2z'] },
  Defer3DayIcon: {
    size: [8, 14],
    slot: 'neutralShare5',
    shapes: ['M0 6h2v8h-2z', 'M3 3h2v11h-2z', 'M6 0h2v14h-2z'],
  },
  Defer1WeekIcon: {
    size: [10, 14],
    slot: 'neutralShare5',
    shapes: ['M0 6h2v8h-2z', 'M3 3h2v11h-2z', 'M6 0h2v14h-2z', 'M9 0h1v14h-1z'],
  },
  DeferSomedayIcon: {
    size: [12, 12],
    slot: 'neutralShare5',
    shapes: [
      'M4.65 6a1.35 1.35 0 1 1 2.7 0 1.35 1.35 0 0 1-2.7 0m1.88-2.55a.95.95 0 1 1 1.9 0 .95.95 0 0 1-1.9 0M8 6a.95.95 0 1 1 1.9 0A.95.95 0 0 1 8 6M6.53 8.55a.95.95 0 1 1 1.9 0 .95.95 0 0 1-1.9 0m-2.95 0a.95.95 0 1 1 1.9 0 .95.95 0 0 1-1.9 0M2.1 6A.95.95 0 1 1 4 6a.95.95 0 0 1-1.9 0m1.48-2.55a.95.95 0 1 1 1.9 0 .95.95 0 0 1-1.9 0M5.4.7a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0m2.65.71a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0m1.94 1.94a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0M10.7 6a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0m-.71 2.65a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0m-1.94 1.94a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0m-2.65.71a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0m-2.65-.71a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0M.81 8.65a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0M.1 6a.6.6 0 1 1 1.2 0A.6.6 0 0 1 .1 6m.71-2.65a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0m1.94-1.94a.6.6 0 1 1 1.2 0 .6.6 0 0 1-1.2 0',
    ],
  },
  DeferDatePickerIcon: {
    size: [20, 22],
    slot: 'neutralShare4',
    shapes: [
      'M3 22a3 3 0 0 1-3-3V5.2a3 3 0 0 1 3-3h1.7V.9a.9.9 0 1 1 1.8 0v1.3h7V.9a.9.9 0 1 1 1.8 0v1.3H17a3 3 0 0 1 3 3V19a3 3 0 0 1-3 3zm-1.2-3c0 .66.54 1.2 1.2 1.2h14c.66 0 1.2-.54 1.2-1.2V9.6c0-.66-.54-1.2-1.2-1.2H3c-.66 0-1.2.54-1.2 1.2zm0-13.5c0 .66.54 1.2 1.2 1.2h14c.66 0 1.2-.54 1.2-1.2v-.3c0-.66-.54-1.2-1.2-1.2h-1.7v.4a.9.9 0 1 1-1.8 0V4h-7v.4a.9.9 0 1 1-1.8 0V4H3c-.66 0-1.2.54-1.2 1.2z',
    ],
  },
  ViewSessionSkipIcon: {
    size: [24, 24],
    inputs: ['color'],
    shapes: [
      'M4.2 7.46a1.8 1.8 0 0 1 2.76-1.52l7.49 4.7a1.6 1.6 0 0 1 0 2.71l-7.5 4.71a1.8 1.8 0 0 1-2.75-1.52zm2.06.5A.5.5 0 0 0 6 8.4v7.2a.5.5 0 0 0 .77.42l5.75-3.6a.5.5 0 0 0 0-.84l-5.75-3.6a.5.5 0 0 0-.51-.02M18 18.8V5.2a.9.9 0 1 1 1.8 0v13.6a.9.9 0 1 1-1.8 0',
    ],
  },
  ViewSessionDeferIcon: {
    size: [24, 24],
    slot: 'neutralShare6',
    shapes: [
      {
        path: 'M2.1 12a9.9 9.9 0 1 1 19.8 0 9.9 9.9 0 0 1-19.8 0M12 3.9a8.1 8.1 0 1 0 0 16.2 8.1 8.1 0 0 0 0-16.2m-.9 8.48V6.9a.9.9 0 1 1 1.8 0v4.98l3.15 1.84a.9.9 0 1 1-.9 1.56l-3.59-2.1a.9.9 0 0 1-.46-.8',
        evenOdd: true,
      },
    ],
  },
  RecurringProgressEmptyCircle: {
    size: [48, 48],
    slot: 'neutralShare9',
    shapes: [{ path: 'M24 2a22 22 0 1 1 0 44 22 22 0 0 1 0-44z', stroke: 3 }],
  },
  RecurringProgressStepOneCircle: {
    size: [26, 42],
    slot: 'primaryShade6',
    shapes: [{ path: 'M1.5 3A22 22 0 0 1 20.55 36', stroke: 4 }],
  },
  RecurringProgressStepTwoCircle: {
    size: [44, 51],
    slot: 'primaryShade6',
    shapes: [{ path: 'M19.5 3A22 22 0 1 1 1.7 37.93', stroke: 4 }],
  },
  RecurringProgressStepThreeCircle: {
    size: [48, 48],
    slot: 'primaryShade6',
    shapes: [{ circle: [24, 24, 22], stroke: 4 }],
  },
});
