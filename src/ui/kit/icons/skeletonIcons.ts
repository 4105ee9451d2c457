import { createIcons } from './createIcons';

// What stands in for a list and its header while data loads.
export const {
  ShimmerRootTitleIcon,
  ShimmerTaskTitleIcon,
  ShimmerCheckBoxIcon,
  ShimmerHeaderLeftIcon,
  ShimmerHeaderRightIcon,
} = createIcons({
  ShimmerRootTitleIcon: {
    size: [160, 20],
    slot: 'neutralShare10',
    inputs: ['width'],
    stretches: true,
    shapes: [{ rect: [0, 0, '100%', 20] }],
  },
  ShimmerTaskTitleIcon: {
    size: [160, 20],
    slot: 'neutralShare10',
    inputs: ['width'],
    stretches: true,
    shapes: [{ rect: [0, 0, '100%', 20] }],
  },
  ShimmerCheckBoxIcon: { size: [20, 20], slot: 'neutralShare10', shapes: [{ rect: [0, 0, 20, 20, 5] }] },
  ShimmerHeaderLeftIcon: {
    size: [188, 64],
    color: '#F0F4F8',
    inputs: ['fill'],
    shapes: [
      { rect: [0, 0, 187.5, 64], fill: 'given' },
      'M17 28a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2zm0 5a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2zm0 5a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2z',
    ],
  },
  ShimmerHeaderRightIcon: {
    size: [188, 64],
    color: '#F0F4F8',
    inputs: ['fill'],
    shapes: [
      { rect: [0, 0, 187.5, 64], fill: 'given' },
      'M108.2 30.4a7.2 7.2 0 1 1 13.01 4.25l4.27 4.27a1.1 1.1 0 1 1-1.56 1.56l-4.27-4.27a7.2 7.2 0 0 1-11.45-5.81m7.2-5.2a5.2 5.2 0 1 0 0 10.4 5.2 5.2 0 0 0 0-10.4',
      'M154 28a1 1 0 0 1 0-2h16a1 1 0 0 1 0 2zm3 5a1 1 0 0 1 0-2h10a1 1 0 0 1 0 2zm3.5 5a1 1 0 0 1 0-2h3a1 1 0 0 1 0 2z',
    ],
  },
});
