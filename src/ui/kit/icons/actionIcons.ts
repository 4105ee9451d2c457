import { createIcons } from './createIcons';

/** Those of the floating add button. */
export const { ActionPlusIcon, ActionCloseIcon, ActionCalendarIcon } = createIcons({
  ActionPlusIcon: {
    size: [24, 24],
    slot: 'supportRed',
    inputs: ['color'],
    shapes: [{ path: 'M12 5v14M5 12h14', stroke: 2 }],
  },
  ActionCloseIcon: { size: [24, 24], color: '#fff', shapes: [{ path: 'M6 6l12 12M18 6 6 18', stroke: 2 }] },
  ActionCalendarIcon: {
    size: [24, 24],
    slot: 'supportRed',
    shapes: [
      { rect: [4, 5, 16, 15, 1.5], stroke: 2 },
      { path: 'M8 2v3M16 2v3M4 8h16', stroke: 2 },
      { rect: [7, 11, 5, 5] },
    ],
  },
});
