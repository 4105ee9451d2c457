/*
 * Defines two chevrons and a back arrow that share one default palette slot and accept the same
 * colour, width and height.
 */
import { createIcons } from './createIcons';

/**
 * The chevrons mirror each other in their box of height 11, where y becomes 11 - y: the tip at (8,
 * 0.5) turns into (8, 10.5). A change to one has to be mirrored in the other. The arrow is
 * symmetric about y = 6, with a shaft 2 thick.
 */
export const { ChevronUpIcon, ChevronDownIcon, WizardBackArrowIcon } = createIcons({
  ChevronUpIcon: {
    size: [16, 11],
    slot: 'primaryShade6',
    inputs: ['color', 'width', 'height'],
    shapes: ['M8 .5l8 8-2 2-6-6-6 6-2-2z'],
  },
  ChevronDownIcon: {
    size: [16, 11],
    slot: 'primaryShade6',
    inputs: ['color', 'width', 'height'],
    shapes: ['M8 10.5l8-8-2-2-6 6-6-6-2 2z'],
  },
  WizardBackArrowIcon: {
    size: [19, 12],
    slot: 'primaryShade6',
    inputs: ['color', 'width', 'height'],
    shapes: ['M0 6l6-6 1.4 1.4L3.8 5H19v2H3.8l3.6 3.6L6 12z'],
  },
});
