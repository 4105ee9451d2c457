import { useMemo, useRef, useState } from 'react';
import { Animated } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { beginInteraction } from '@/ui/kit/interactions';
import type { GestureTarget } from './gestureTarget';
import type { DraggableRow } from './types';

/** How far a row must go for its action. A flick counts with where it would be a moment later. */
const OPENING_DISTANCE = 90;
const FLICK_SECONDS = 0.05;
/** A swipe from the screen's left edge opens the drawer. */
const DRAWER_EDGE = 32;

/** The list's one swipe gesture. One for each row would cost with every row that scrolls by. */
export function useSwipe<Row extends DraggableRow>(target: GestureTarget<Row>, isEnabled: boolean) {
  type Swiped = ReturnType<typeof target.findRow>;
  const [swiped, setSwiped] = useState<Swiped>();
  const [offset] = useState(() => new Animated.Value(0));
  const current = useRef<Swiped>(undefined);
  const startY = useRef(0);

  const gesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(isEnabled)
        .runOnJS(true)
        .maxPointers(1)
        .hitSlop({ left: -DRAWER_EDGE })
        .activeOffsetX([-12, 12])
        .failOffsetY([-12, 12])
        .onBegin(({ y }) => {
          startY.current = y;
        })
        .onStart(() => {
          const found = target.findRow(startY.current);
          if (!found || found.row.isSection) return;
          current.current = found;
          target.surface.hold();
          offset.setValue(0);
          setSwiped(found);
        })
        .onUpdate(({ translationX }) => {
          if (current.current) offset.setValue(translationX);
        })
        .onEnd(({ translationX, velocityX }, isCompleted) => {
          const ended = current.current;
          if (!ended) return;
          current.current = undefined;
          target.surface.release();
          const endInteraction = beginInteraction();
          Animated.timing(offset, { toValue: 0, duration: 80, useNativeDriver: false }).start(() => {
            setSwiped((shown) => (shown === ended ? undefined : shown));
            endInteraction();
          });
          const reach = (translationX + velocityX * FLICK_SECONDS) * Math.sign(translationX);
          if (isCompleted && reach > OPENING_DISTANCE)
            target.swipe(ended.key, translationX > 0 ? 'select' : 'zoom');
        }),
    [target, offset, isEnabled],
  );

  return { gesture, swiped, offset };
}
