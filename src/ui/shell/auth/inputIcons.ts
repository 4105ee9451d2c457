/*
 * Defines the icons that the sign-in fields show beside their text.
 */
import { createIcons } from '@/ui/kit/icons/createIcons';

/**
 * Shared by both eye icons, so they stay alike; the "off" one only adds a slash from (4, 20) to
 * (20, 4).
 */
const eye = [
  {
    path: 'M2 12c2.5-4.4 5.9-6.5 10-6.5s7.5 2.1 10 6.5c-2.5 4.4-5.9 6.5-10 6.5S4.5 16.4 2 12z',
    stroke: 2,
    round: true,
  },
  { circle: [12, 12, 3], stroke: 2 },
] as const;

const icon = { size: [20, 20], viewBox: [24, 24] } as const;

export const { CheckCircleIcon, EyeIcon, EyeOffIcon } = createIcons({
  CheckCircleIcon: {
    ...icon,
    color: '#66BB6A',
    shapes: [
      { circle: [12, 12, 10], stroke: 2 },
      { path: 'M7.5 12.5l3 3 6-6.5', stroke: 2, round: true },
    ],
  },
  EyeIcon: { ...icon, color: '#9E9E9E', shapes: eye },
  EyeOffIcon: {
    ...icon,
    color: '#9E9E9E',
    shapes: [...eye, { path: 'M4 20L20 4', stroke: 2, round: true }],
  },
});
