import { createIcons } from './createIcons';

export const {
  CheckBoxUnCheckedIcon,
  CheckBoxCheckedIcon,
  CheckBoxParentUnCheckedIcon,
  CheckBoxParentCheckedIcon,
  HeaderEmptyCircle,
  HeaderMarkCompleteIcon,
  FooterMarkCompleteIcon,
  MultiSelectionIcon,
} = createIcons({
  CheckBoxUnCheckedIcon: {
    size: [16, 16],
    viewBox: [14, 14],
    slot: 'neutralShare7',
    inputs: ['width', 'height'],
    shapes: [{ rect: [0.5, 0.5, 13, 13, 3.5], stroke: 1 }],
  },
  CheckBoxCheckedIcon: {
    size: [16, 16],
    viewBox: [14, 14],
    slot: 'neutralShare7',
    inputs: ['width', 'height'],
    shapes: [
      { rect: [0.5, 0.5, 13, 13, 3.5], stroke: 1 },
      'M5.6 9.9 3.4 7.7a.7.7 0 1 1 1-1l1.67 1.7 3.6-3.96a.7.7 0 1 1 1.04.94l-4.1 4.5-.2.15a.7.7 0 0 1-.82-.13',
    ],
  },
  CheckBoxParentUnCheckedIcon: {
    size: [17, 17],
    slot: 'neutralShare7',
    inputs: ['width', 'height'],
    shapes: [
      { rect: [0.5, 0.5, 13, 13, 3.5], stroke: 1 },
      'M7 17a4 4 0 0 1-3.9-3.09q.44.1.89.1h.18A3 3 0 0 0 7 16h6a3 3 0 0 0 3-3V7a3 3 0 0 0-1.99-2.83V4q0-.45-.1-.89A4 4 0 0 1 17 7v6a4 4 0 0 1-4 4z',
    ],
  },
  CheckBoxParentCheckedIcon: {
    size: [17, 17],
    slot: 'neutralShare7',
    inputs: ['width', 'height'],
    shapes: [
      { rect: [0.5, 0.5, 13, 13, 3.5], stroke: 1 },
      'M5.6 9.9 3.4 7.7a.7.7 0 1 1 1-1l1.67 1.7 3.6-3.96a.7.7 0 1 1 1.04.94l-4.1 4.5-.2.15a.7.7 0 0 1-.82-.13',
      'M7 17a4 4 0 0 1-3.9-3.09q.44.1.89.1h.18A3 3 0 0 0 7 16h6a3 3 0 0 0 3-3V7a3 3 0 0 0-1.99-2.83V4q0-.45-.1-.89A4 4 0 0 1 17 7v6a4 4 0 0 1-4 4z',
    ],
  },
  HeaderEmptyCircle: {
    size: [32, 32],
    slot: 'neutralShare7',
    shapes: ['M1 16a15 15 0 1 1 30 0 15 15 0 0 1-30 0M16 3a13 13 0 1 0 0 26 13 13 0 0 0 0-26'],
  },
  HeaderMarkCompleteIcon: {
    size: [32, 32],
    slot: 'neutralShare7',
    shapes: [
      'M1 16a15 15 0 1 1 30 0 15 15 0 0 1-30 0M16 3a13 13 0 1 0 0 26 13 13 0 0 0 0-26m-2.78 18.38-4-4a1.1 1.1 0 1 1 1.56-1.56L14 19.04l7.22-7.22a1.1 1.1 0 1 1 1.56 1.56l-8 8a1.1 1.1 0 0 1-1.56 0',
    ],
  },
  FooterMarkCompleteIcon: {
    size: [22, 22],
    slot: 'neutralShare8',
    inputs: ['color'],
    shapes: [
      'M.5 11a10.5 10.5 0 1 1 21 0 10.5 10.5 0 0 1-21 0M11 2.3a8.7 8.7 0 1 0 0 17.4 8.7 8.7 0 0 0 0-17.4M9.01 14.79l-2.75-2.75a.9.9 0 0 1 1.28-1.28l2.11 2.12L14.51 8a.9.9 0 0 1 1.29 1.3l-5.5 5.5a.9.9 0 0 1-1.28 0',
    ],
  },
  MultiSelectionIcon: {
    size: [19, 15],
    slot: 'neutralShare3',
    shapes: [
      'M0 1.7a1.7 1.7 0 1 1 3.4 0 1.7 1.7 0 0 1-3.4 0m18 .9H6.4a.9.9 0 1 1 0-1.8H18a.9.9 0 1 1 0 1.8M0 7.5a1.7 1.7 0 1 1 3.4 0 1.7 1.7 0 0 1-3.4 0m18 .9H6.4a.9.9 0 1 1 0-1.8H18a.9.9 0 1 1 0 1.8M0 13.3a1.7 1.7 0 1 1 3.4 0 1.7 1.7 0 0 1-3.4 0m18 .9H6.4a.9.9 0 1 1 0-1.8H18a.9.9 0 1 1 0 1.8',
    ],
  },
});
