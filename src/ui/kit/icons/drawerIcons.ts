import { createIcons } from './createIcons';

export const { DrawerSignOutIcon } = createIcons({
  DrawerSignOutIcon: {
    size: [24, 24],
    slot: 'neutralShare7',
    shapes: [
      {
        path: 'M4 8.5V5.5A1.5 1.5 0 0 1 5.5 4h13A1.5 1.5 0 0 1 20 5.5v13a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 4 18.5v-3M3.5 12H15m-4-4.2 4.2 4.2-4.2 4.2',
        stroke: 2,
      },
    ],
  },
});
