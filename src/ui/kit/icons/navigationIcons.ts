import { createIcons } from './createIcons';

export const {
  HamburgerIcon,
  BackArrowIcon,
  SearchIcon,
  TaskFilterIcon,
  LeftPaneFavoritesIcon,
  LeftPaneFiltersIcon,
  LeftPaneFiltersPlusIcon,
  LeftPaneTrashIcon,
  LeftPaneEmptyTrashIcon,
  LeftPaneSettingsIcon,
  DrawerInboxIcon,
  DrawerTodayIcon,
  DrawerOutlineIcon,
  DrawerCalendarIcon,
  DrawerSuggestionsIcon,
} = createIcons({
  HamburgerIcon: {
    size: [18, 12],
    color: '#F0F4F8',
    inputs: ['color'],
    shapes: [
      'M1 2a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2zm0 5a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2zm0 5a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2z',
    ],
  },
  BackArrowIcon: {
    size: [19, 12],
    slot: 'primaryShade6',
    inputs: ['color'],
    shapes: [
      'M18 7H3.81l3 3a1 1 0 0 1-1.42 1.4L.7 6.7a1 1 0 0 1 0-1.4L5.4.6A1 1 0 0 1 6.81 2l-3 3H18a1 1 0 0 1 0 2',
    ],
  },
  SearchIcon: {
    size: [18, 18],
    slot: 'neutralShare10',
    inputs: ['color'],
    shapes: [
      'M.2 7.4a7.2 7.2 0 1 1 13.01 4.25l4.27 4.27a1.1 1.1 0 1 1-1.56 1.56l-4.27-4.27A7.2 7.2 0 0 1 .2 7.4m7.2-5.2a5.2 5.2 0 1 0 0 10.4 5.2 5.2 0 0 0 0-10.4',
    ],
  },
  TaskFilterIcon: {
    size: [18, 12],
    slot: 'neutralShare10',
    inputs: ['color', 'isFilterActive'],
    shapes: [
      'M1 2a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2zm3 5a1 1 0 0 1 0-2h10a1 1 0 0 1 0 2zm3.5 5a1 1 0 0 1 0-2h3a1 1 0 0 1 0 2z',
    ],
  },
  LeftPaneFavoritesIcon: {
    size: [20, 19],
    slot: 'neutralShare8',
    shapes: [
      'M9.18 1.85a.9.9 0 0 1 1.64 0l1.94 4.28a.5.5 0 0 0 .4.29l4.67.52a.9.9 0 0 1 .5 1.56l-3.46 3.17a.5.5 0 0 0-.15.47l.94 4.6a.9.9 0 0 1-1.33.97l-4.08-2.32a.5.5 0 0 0-.5 0l-4.08 2.32a.9.9 0 0 1-1.33-.97l.94-4.6a.5.5 0 0 0-.15-.47L1.67 8.5a.9.9 0 0 1 .5-1.56l4.67-.52a.5.5 0 0 0 .4-.3z',
    ],
  },
  LeftPaneFiltersIcon: {
    size: [20, 14],
    slot: 'neutralShare8',
    shapes: [
      'M1 2a1 1 0 0 1 0-2h18a1 1 0 0 1 0 2zm3.5 6a1 1 0 0 1 0-2h11a1 1 0 0 1 0 2zM8 14a1 1 0 0 1 0-2h4a1 1 0 0 1 0 2z',
    ],
  },
  LeftPaneFiltersPlusIcon: {
    size: [12, 12],
    slot: 'neutralShare6',
    shapes: ['M5 5V1a1 1 0 0 1 2 0v4h4a1 1 0 0 1 0 2H7v4a1 1 0 0 1-2 0V7H1a1 1 0 0 1 0-2z'],
  },
  LeftPaneTrashIcon: {
    size: [16, 20],
    slot: 'neutralShare7',
    shapes: [
      'M4.14 3.4V1.71C4.14.77 4.9 0 5.84 0h4.31c.95 0 1.71.77 1.71 1.71V3.4h3.19a.95.95 0 0 1 0 1.9H.95a.95.95 0 0 1 0-1.9zm6.11 0V2a.2.2 0 0 0-.2-.2h-4.1a.2.2 0 0 0-.2.2v1.4zM1.39 6.77a.4.4 0 0 1 .4-.42H14.2a.4.4 0 0 1 .4.42l-.72 11.28A2.1 2.1 0 0 1 11.8 20H4.19c-1.1 0-2-.85-2.08-1.95zm3.77 2.3v8.2a.68.68 0 0 0 1.36 0v-8.2a.68.68 0 0 0-1.36 0m4.32 0v8.2a.68.68 0 0 0 1.36 0v-8.2a.68.68 0 0 0-1.36 0',
    ],
  },
  LeftPaneEmptyTrashIcon: {
    size: [16, 20],
    slot: 'neutralShare7',
    shapes: [
      'M4.17 3.4V1.62C4.17.72 4.9 0 5.79 0h4.42c.9 0 1.62.73 1.62 1.62V3.4h3.27a.9.9 0 1 1 0 1.8h-.47v.01l-.75 12.83A2.1 2.1 0 0 1 11.8 20H4.2c-1.1 0-2.01-.86-2.08-1.96L1.36 5.21l.01-.01H.9a.9.9 0 1 1 0-1.8zm8.66 1.8H3.17v.01L3.9 17.3c.03.5.45.9.95.9h6.3c.5 0 .92-.4.95-.9l.74-12.09zM10.3 3.4V1.91a.2.2 0 0 0-.2-.2H5.9a.2.2 0 0 0-.2.2V3.4z',
    ],
  },
  LeftPaneSettingsIcon: {
    size: [19, 19],
    slot: 'neutralShare7',
    shapes: [
      'm2.45 6.66.06-.14-.98-1.69a.8.8 0 0 1 .12-.92l2.26-2.26c.25-.24.62-.3.92-.12l1.69.98.14-.06.5-1.89A.8.8 0 0 1 7.9 0h3.2c.35 0 .65.23.74.56l.5 1.89.14.06 1.69-.98c.3-.17.67-.12.92.12l2.26 2.26c.24.25.3.62.12.92l-.98 1.69.06.14 1.89.5c.33.1.56.4.56.74v3.2c0 .35-.23.65-.56.74l-1.89.5-.06.14.98 1.69c.17.3.12.67-.12.92l-2.26 2.26a.8.8 0 0 1-.92.12l-1.69-.98-.14.06-.5 1.89a.8.8 0 0 1-.74.56H7.9a.8.8 0 0 1-.74-.56l-.5-1.89-.14-.06-1.69.98a.8.8 0 0 1-.92-.12l-2.26-2.26a.8.8 0 0 1-.12-.92l.98-1.69-.06-.14-1.89-.5A.8.8 0 0 1 0 11.1V7.9c0-.35.23-.65.56-.74zm7.05-.58a3.42 3.42 0 1 0 0 6.84 3.42 3.42 0 0 0 0-6.84',
    ],
  },
  DrawerInboxIcon: {
    size: [20, 20],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M.5 11.6V3.9a3 3 0 0 1 3-3h13a3 3 0 0 1 3 3v7.7H14a4 4 0 1 1-8 0zM2.4 4v5.7h5.4a2.2 2.2 0 1 0 4.4 0h5.4V4c0-.66-.54-1.2-1.2-1.2H3.6c-.66 0-1.2.54-1.2 1.2m1.1 15.1a3 3 0 0 1-3-3v-3h4.3a5.2 5.2 0 0 0 10.4 0h4.3v3a3 3 0 0 1-3 3z',
    ],
  },
  DrawerTodayIcon: {
    size: [20, 20],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M9.46.4a.8.8 0 0 1 1.08 0l2.43 2.25a.2.2 0 0 0 .13.05l3.3.13a.8.8 0 0 1 .77.77l.13 3.3q0 .08.05.13l2.25 2.43a.8.8 0 0 1 0 1.08l-2.25 2.43a.2.2 0 0 0-.05.13l-.13 3.3a.8.8 0 0 1-.77.77l-3.3.13a.2.2 0 0 0-.13.05l-2.43 2.25a.8.8 0 0 1-1.08 0l-2.43-2.25a.2.2 0 0 0-.13-.05l-3.3-.13a.8.8 0 0 1-.77-.77l-.13-3.3a.2.2 0 0 0-.05-.13L.4 10.54a.8.8 0 0 1 0-1.08l2.25-2.43a.2.2 0 0 0 .05-.13l.13-3.3a.8.8 0 0 1 .77-.77l3.3-.13a.2.2 0 0 0 .13-.05zM10 4.7a5.3 5.3 0 1 0 0 10.6 5.3 5.3 0 0 0 0-10.6m0 1.4a3.9 3.9 0 0 1 0 7.8z',
    ],
  },
  DrawerOutlineIcon: {
    size: [20, 20],
    viewBox: [20, 18],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M1.25 2.5a1.25 1.25 0 1 1 0-2.5h13.5a1.25 1.25 0 1 1 0 2.5zm4 5.1a1.25 1.25 0 1 1 0-2.5h13.5a1.25 1.25 0 1 1 0 2.5zm0 5.2a1.25 1.25 0 1 1 0-2.5h13.5a1.25 1.25 0 1 1 0 2.5zm8 5.2a1.25 1.25 0 1 1 0-2.5h5.5a1.25 1.25 0 1 1 0 2.5z',
    ],
  },
  DrawerCalendarIcon: {
    size: [20, 20],
    viewBox: [19, 21],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      'M2.6 21A2.6 2.6 0 0 1 0 18.4V4.6A2.6 2.6 0 0 1 2.6 2h1.53V1a1 1 0 0 1 2 0v1h6.74V1a1 1 0 0 1 2 0v1h1.53A2.6 2.6 0 0 1 19 4.6v13.8a2.6 2.6 0 0 1-2.6 2.6zM2 18.4c0 .33.27.6.6.6h13.8a.6.6 0 0 0 .6-.6v-11a.6.6 0 0 0-.6-.6H2.6a.6.6 0 0 0-.6.6z',
    ],
  },
  DrawerSuggestionsIcon: {
    size: [20, 20],
    viewBox: [14, 20],
    slot: 'neutralShare7',
    inputs: ['color'],
    shapes: [
      {
        path: 'M7 0a7 7 0 0 1 7 7c0 2.4-1.2 4.1-2.3 5.3-.7.8-1.1 1.3-1.1 2a.7.7 0 0 1-.7.7H4.1a.7.7 0 0 1-.7-.7c0-.7-.4-1.2-1.1-2A7.7 7.7 0 0 1 0 7a7 7 0 0 1 7-7m-.44 2.02a5 5 0 0 0-4.54 4.54.7.7 0 0 0 1.4.13A3.6 3.6 0 0 1 6.68 3.4.7.7 0 0 0 6.55 2m-2.4 15.4a.75.75 0 0 1 0-1.5h5.7a.75.75 0 0 1 0 1.5zm1.4 2.4a.75.75 0 0 1 0-1.5h2.9a.75.75 0 0 1 0 1.5z',
        evenOdd: true,
      },
    ],
  },
});
