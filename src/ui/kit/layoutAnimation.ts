import { LayoutAnimation } from 'react-native';

/**
 * Lets views glide to their places at the next change of the layout, and new ones fade in. A browser
 * shows the new layout at once.
 */
export function animateNextLayout(duration = 300): void {
  LayoutAnimation.configureNext(LayoutAnimation.create(duration, 'easeInEaseOut', 'opacity'));
}
