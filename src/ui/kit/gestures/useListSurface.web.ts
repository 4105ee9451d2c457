import { useEffect, useState } from 'react';
import type { ViewStyle } from 'react-native';
import type { ListSurface } from './listSurface';

/**
 * Leaves sideways movements to the swipe. It counts only inside the element that scrolls. The list's own
 * box around each row clips it already.
 */
const rowStyle: ViewStyle & { touchAction: string } = { touchAction: 'pan-y', overflow: 'visible' };

/** Less than on a phone: a browser paints every drawn row anew when one changes, also those off screen. */
const DRAW_DISTANCE = 300;
const SCROLL_PAUSE = 80;

const keepInside = (event: Event) => event.stopPropagation();

function createSurface() {
  const ref: ListSurface['ref'] = { current: null };
  const getElement = () => (ref.current instanceof HTMLElement ? ref.current : undefined);
  const isInside = ({ target }: Event) => target instanceof Node && Boolean(getElement()?.contains(target));
  let isHeld = false;
  let swallowsClick = false;
  let pointerId: number | undefined;

  // The browser would scroll, and cancel the pointer, in the middle of a drag.
  const keepStill = (event: Event) => {
    if (isHeld && event.cancelable) event.preventDefault();
  };
  let lastScroll = { time: 0, offset: 0 };
  const listeners = {
    // A frame in which rows change costs several times one in which they only move. The list catches up when the
    // scroll ends.
    scroll(event: Event) {
      if (isHeld || !(event.target instanceof Element) || !isInside(event) || !('onscrollend' in window))
        return;
      // No gesture here reads the wheel, but the gesture package would measure the page at each turn of it.
      event.target.addEventListener('wheel', keepInside, { passive: true });
      const now = { time: event.timeStamp, offset: event.target.scrollTop };
      const isSoon = now.time - lastScroll.time < SCROLL_PAUSE;
      if (isSoon && Math.abs(now.offset - lastScroll.offset) < 0.7 * DRAW_DISTANCE) event.stopPropagation();
      else lastScroll = now;
    },
    pointerdown(event: Event) {
      swallowsClick = false;
      if (event instanceof PointerEvent && isInside(event)) pointerId = event.pointerId;
    },
    // A touch stays with its first element, also when auto-scroll has taken that out of the page.
    touchstart(event: Event) {
      if (isInside(event)) event.target?.addEventListener('touchmove', keepStill, { passive: false });
    },
    contextmenu: keepStill,
    // The list takes the pointer from the row, which the gesture package would read as the gesture's end.
    lostpointercapture(event: Event) {
      if (isHeld && event.target !== getElement()) event.stopPropagation();
    },
    // A drag or a swipe ends in a click, sometimes on another row. A key's click has no count.
    click(event: Event) {
      if (swallowsClick && event instanceof MouseEvent && event.detail > 0) event.stopPropagation();
      swallowsClick = false;
    },
  };

  return {
    ref,
    rowStyle,
    drawDistance: DRAW_DISTANCE,
    hold() {
      isHeld = true;
      swallowsClick = true;
      try {
        if (pointerId !== undefined) getElement()?.setPointerCapture(pointerId);
      } catch {
        // The pointer has gone already, and the gesture ends with it.
      }
    },
    release() {
      isHeld = false;
    },
    listen() {
      const controller = new AbortController();
      const { signal } = controller;
      for (const [type, listener] of Object.entries(listeners)) {
        window.addEventListener(type, listener, { capture: true, signal });
      }
      // Must be there before a touch begins, or the browser lets nobody hold that touch back.
      getElement()?.addEventListener('touchmove', keepStill, { passive: false, signal });
      return () => controller.abort();
    },
  };
}

export function useListSurface(): ListSurface {
  const [surface] = useState(createSurface);
  useEffect(surface.listen, []);
  return surface;
}
