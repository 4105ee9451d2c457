import { createIcons } from './createIcons';

// A name ending in 2x is the same sign drawn anew for the larger size.
export const {
  BrokenArrowIcon,
  BrokenArrowIcon2x,
  BrokenCalendarIcon,
  BrokenCalendarIcon2x,
  HandIcon,
  HandIcon2x,
  CalendarIcon,
  CalendarIcon2x,
  PlanStatusRightArrowIcon,
  PlanStatusRightArrowIcon2x,
  HourglassIcon,
  HourglassIcon2x,
  FlexibleScheduleIcon,
  RecurringPlanIcon2x,
} = createIcons({
  BrokenArrowIcon: {
    size: [14, 9],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'm5.18 8.7-5-5.9a.8.8 0 0 1 1.23-1.04l4.44 5.26 5.42-5.42H8.6a.8.8 0 1 1 0-1.6h4.59a.8.8 0 0 1 .8.8v4.59a.8.8 0 1 1-1.6 0V2.73L6.37 8.76a.8.8 0 0 1-.6.24.8.8 0 0 1-.59-.3',
    ],
  },
  BrokenArrowIcon2x: {
    size: [24, 14],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'm10.34 13.7-10-9.44a1.1 1.1 0 1 1 1.52-1.6l9.22 8.7 9.16-9.16h-4.66a1.1 1.1 0 0 1 0-2.2h7.32A1.1 1.1 0 0 1 24 1.1v7.32a1.1 1.1 0 0 1-2.2 0V3.76l-9.92 9.92a1.1 1.1 0 0 1-1.54.02',
    ],
  },
  BrokenCalendarIcon: {
    size: [14, 15],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M0 4.8V3.4c0-1.1.9-2 2-2h1.03V.75a.75.75 0 0 1 1.5 0v.65h4.94V.75a.75.75 0 0 1 1-.7L7.65 4.8z',
      'M11.57 1.4H12a2 2 0 0 1 2 2v1.4H9.55z',
      'M1.62 14.96A2 2 0 0 1 0 13V6.32h6.75z',
      'M8.65 6.32H14V13a2 2 0 0 1-2 2H3.5z',
    ],
  },
  BrokenCalendarIcon2x: {
    size: [24, 24],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M0 7.4V5.2a3 3 0 0 1 3-3h2.43V1.05a1.05 1.05 0 1 1 2.1 0V2.2h8.94V1.05a1.05 1.05 0 0 1 1.86-.67L13.66 7.4z',
      'M19.91 2.2H21a3 3 0 0 1 3 3v2.2h-7.54z',
      'M2.64 23.98A3 3 0 0 1 0 21V9.64h12.17z',
      'M14.97 9.64H24V21a3 3 0 0 1-3 3H5.42z',
    ],
  },
  HandIcon: {
    size: [14, 20],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M3.88 11.97V2.75a1.07 1.07 0 1 1 2.15 0v7.45h.5V1.08a1.07 1.07 0 1 1 2.16 0v9.12h.5V1.85a1.07 1.07 0 1 1 2.15 0v8.35h.51V4.3A1.07 1.07 0 0 1 14 4.2v10.98a5 5 0 0 1-5 4.77h-.1a3.6 3.6 0 0 1-3.43-2.5c-.33-.04-.64-.2-.85-.48l-4.15-5.3a1.25 1.25 0 0 1 1.96-1.54z',
    ],
  },
  HandIcon2x: {
    size: [17, 24],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M4.7 14.36V3.3a1.3 1.3 0 0 1 2.61 0v8.94h.63V1.3a1.3 1.3 0 1 1 2.6 0v10.94h.63V2.22c0-.71.58-1.29 1.3-1.29s1.3.58 1.3 1.29v10.02h.63V5.16c0-.71.58-1.29 1.3-1.29.68 0 1.24.51 1.3 1.16v13.18a6.04 6.04 0 0 1-6.07 5.73h-.12a4.4 4.4 0 0 1-4.17-3q-.62-.07-1.04-.58L.57 14c-.52-.65-.4-1.59.25-2.1.67-.51 1.62-.4 2.14.26z',
    ],
  },
  CalendarIcon: {
    size: [14, 16],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M2 16a2 2 0 0 1-2-2V3.5c0-1.1.9-2 2-2h1.03V.75a.75.75 0 0 1 1.5 0v.75h4.94V.75a.75.75 0 0 1 1.5 0v.75H12a2 2 0 0 1 2 2V14a2 2 0 0 1-2 2zm-.5-2c0 .28.22.5.5.5h10a.5.5 0 0 0 .5-.5V5.4a.5.5 0 0 0-.5-.5H2a.5.5 0 0 0-.5.5z',
      'm5.52 12.38-1.95-1.95a.75.75 0 0 1 1.06-1.06l1.42 1.42 3.37-3.37a.75.75 0 0 1 1.06 1.06l-3.9 3.9c-.3.3-.77.3-1.06 0',
    ],
  },
  CalendarIcon2x: {
    size: [24, 26],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M3 26a3 3 0 0 1-3-3V5.2a3 3 0 0 1 3-3h2.43V1.05a1.05 1.05 0 1 1 2.1 0V2.2h8.94V1.05a1.05 1.05 0 1 1 2.1 0V2.2H21a3 3 0 0 1 3 3V23a3 3 0 0 1-3 3zm-.9-3c0 .5.4.9.9.9h18c.5 0 .9-.4.9-.9V8.3c0-.5-.4-.9-.9-.9H3c-.5 0-.9.4-.9.9z',
      'm9.66 19.94-3.2-3.2a1.05 1.05 0 1 1 1.48-1.48l2.46 2.46 5.66-5.66a1.05 1.05 0 1 1 1.48 1.48l-6.4 6.4c-.4.41-1.07.41-1.48 0',
    ],
  },
  PlanStatusRightArrowIcon: {
    size: [14, 10],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M.5 10a.5.5 0 0 1-.5-.5v-9a.5.5 0 0 1 1 0v9a.5.5 0 0 1-.5.5',
      'M2.7 10a.5.5 0 0 1-.5-.5v-9a.5.5 0 0 1 1 0v9a.5.5 0 0 1-.5.5',
      'M4.9 10a.5.5 0 0 1-.5-.5v-9a.5.5 0 0 1 1 0v9a.5.5 0 0 1-.5.5',
      'M6.4 1.3A.7.7 0 0 1 7.48.7l5.5 3.62a.8.8 0 0 1 0 1.34l-5.5 3.62A.7.7 0 0 1 6.4 8.7z',
    ],
  },
  PlanStatusRightArrowIcon2x: {
    size: [24, 16],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M.8 16a.8.8 0 0 1-.8-.8V.8a.8.8 0 1 1 1.6 0v14.4a.8.8 0 0 1-.8.8',
      'M4.4 16a.8.8 0 0 1-.8-.8V.8a.8.8 0 1 1 1.6 0v14.4a.8.8 0 0 1-.8.8',
      'M8 16a.8.8 0 0 1-.8-.8V.8a.8.8 0 1 1 1.6 0v14.4a.8.8 0 0 1-.8.8',
      'M11 1.25a.7.7 0 0 1 1.07-.6l10.82 6.67a.8.8 0 0 1 0 1.36l-10.82 6.66a.7.7 0 0 1-1.07-.6z',
    ],
  },
  HourglassIcon: {
    size: [9, 14],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M.77 1.53A.76.76 0 1 1 .77 0h7.47a.76.76 0 1 1 0 1.53H8V2.8C8 5.74 5.17 6.16 5.17 7S8 8.26 8 11.2v1.27h.23a.76.76 0 1 1 0 1.53H.76a.76.76 0 1 1 0-1.53h.22V11.2c0-2.94 2.83-3.36 2.83-4.2S1 5.74 1 2.8V1.53zm1.26.01v.01l.42 2.62q.03.16.2.17h3.7a.2.2 0 0 0 .2-.17l.42-2.62v-.01z',
    ],
  },
  HourglassIcon2x: {
    size: [15, 24],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M1.27 2.55a1.28 1.28 0 0 1 0-2.55h12.45a1.28 1.28 0 0 1 0 2.55h-.37V4.8c0 5.04-4.72 5.76-4.72 7.2s4.72 2.16 4.72 7.2v2.25h.38a1.28 1.28 0 0 1 0 2.55H1.28a1.28 1.28 0 0 1 0-2.55h.37V19.2c0-5.04 4.72-5.76 4.72-7.2S1.66 9.84 1.66 4.8V2.55zm2.1.01.73 4.7q.03.16.2.17h6.4a.2.2 0 0 0 .2-.17l.72-4.7v-.01z',
    ],
  },
  FlexibleScheduleIcon: {
    size: [14, 16],
    slot: 'status',
    inputs: ['iconColorValue'],
    shapes: [
      'M6.25 8.05v1.2H8.5a.75.75 0 0 1 0 1.5H6.25v1.95a.75.75 0 0 1-1.5 0V7.3c0-.41.34-.75.75-.75h3.6a.75.75 0 0 1 0 1.5z',
      {
        path: 'M2 16a2 2 0 0 1-2-2V3.5c0-1.1.9-2 2-2h1.03V.75a.75.75 0 0 1 1.5 0v.75h4.94V.75a.75.75 0 0 1 1.5 0v.75H12a2 2 0 0 1 2 2V14a2 2 0 0 1-2 2zm-.5-2c0 .28.22.5.5.5h10a.5.5 0 0 0 .5-.5V5.4a.5.5 0 0 0-.5-.5H2a.5.5 0 0 0-.5.5z',
        evenOdd: true,
      },
    ],
  },
  RecurringPlanIcon2x: {
    size: [18, 23],
    slot: 'neutralShare4',
    inputs: ['color'],
    shapes: [
      'M17.67 14.36A8.7 8.7 0 1 1 8.8 4.9V3a.66.66 0 0 1 1.08-.5l3.47 2.9a.77.77 0 0 1 0 1.18L9.88 9.5A.66.66 0 0 1 8.8 9V7.1h-.03a6.5 6.5 0 1 0 6.7 7.07 1.1 1.1 0 1 1 2.2.19',
    ],
  },
});
