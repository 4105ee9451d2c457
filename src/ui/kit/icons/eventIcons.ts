import { createIcons } from './createIcons';

export const {
  EventPopupContentPinIcon,
  EventPopupContentPinBigIcon,
  EventPopupContentSideLineIcon,
  EventPopupContentAllDayIcon,
  EventPopupContentDescriptionIcon,
  DeleteManualEventParentIcon,
} = createIcons({
  EventPopupContentPinIcon: {
    size: [16, 16],
    slot: 'supportRed',
    shapes: [
      'M9.42 2.5A1.33 1.33 0 0 1 11.3.63l4.07 4.08a1.33 1.33 0 1 1-1.88 1.88z',
      'M9.11 3.26a.2.2 0 0 1 .3.01l3.32 3.33c.08.07.08.2.01.29l-3.4 4.27a.22.22 0 0 1-.33.02l-4.19-4.2a.22.22 0 0 1 .02-.32z',
      'M1.67 8.07A1.22 1.22 0 1 1 3.4 6.35l6.27 6.26a1.22 1.22 0 0 1-1.72 1.72z',
      'M3.7 11.06a.1.1 0 0 1 .17-.01l1.08 1.08a.1.1 0 0 1 0 .16L.72 15.7a.3.3 0 0 1-.37-.01l-.04-.04a.3.3 0 0 1-.02-.37z',
    ],
  },
  EventPopupContentPinBigIcon: {
    size: [19, 19],
    slot: 'neutralShare6',
    shapes: [
      'M11.19 2.98A1.58 1.58 0 1 1 13.42.75l4.83 4.83a1.58 1.58 0 0 1-2.23 2.23z',
      'M10.82 3.87c.1-.09.25-.08.35.02l3.94 3.94c.1.1.1.25.02.35l-4.04 5.07a.26.26 0 0 1-.39.02L5.73 8.3a.26.26 0 0 1 .02-.4z',
      'M1.98 9.58a1.45 1.45 0 1 1 2.05-2.05l7.44 7.44a1.45 1.45 0 1 1-2.05 2.05z',
      'M4.4 13.13a.13.13 0 0 1 .2 0l1.28 1.27a.13.13 0 0 1-.01.2l-5 4.04c-.13.1-.32.1-.44-.02l-.05-.05a.33.33 0 0 1-.02-.44z',
    ],
  },
  EventPopupContentSideLineIcon: {
    size: [16, 12],
    slot: 'neutralShare6',
    shapes: [
      'M10.2 6.85H.86a.85.85 0 0 1 0-1.7h9.36L7.96 2.9a.85.85 0 1 1 1.2-1.2l3.7 3.7a.85.85 0 0 1 0 1.2l-3.7 3.7a.85.85 0 1 1-1.2-1.2zm4.1 4.3V.85a.85.85 0 0 1 1.7 0v10.3a.85.85 0 0 1-1.7 0',
    ],
  },
  EventPopupContentAllDayIcon: {
    size: [18, 9],
    slot: 'neutralShare6',
    shapes: [
      'M1 2a1 1 0 0 1 0-2h9a1 1 0 0 1 0 2zm3.5 3.5a1 1 0 0 1 0-2h9a1 1 0 0 1 0 2zM8 9a1 1 0 0 1 0-2h9a1 1 0 0 1 0 2z',
    ],
  },
  EventPopupContentDescriptionIcon: {
    size: [16, 12],
    slot: 'neutralShare6',
    shapes: [
      'M1 2a1 1 0 0 1 0-2h14a1 1 0 0 1 0 2zm0 5a1 1 0 0 1 0-2h14a1 1 0 0 1 0 2zm0 5a1 1 0 0 1 0-2h8a1 1 0 0 1 0 2z',
    ],
  },
  DeleteManualEventParentIcon: {
    size: [16, 16],
    slot: 'neutralShare6',
    shapes: [
      'M.5 8a7.5 7.5 0 1 1 15 0 7.5 7.5 0 0 1-15 0m4.43-1.93L6.87 8 4.93 9.93a.8.8 0 1 0 1.14 1.14L8 9.13l1.93 1.94a.8.8 0 1 0 1.14-1.14L9.13 8l1.94-1.93a.8.8 0 1 0-1.14-1.14L8 6.87 6.07 4.93a.8.8 0 1 0-1.14 1.14',
    ],
  },
});
