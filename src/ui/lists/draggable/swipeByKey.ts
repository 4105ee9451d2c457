import { createContext } from 'react';
import type { SwipeAction } from './types';

/** The arrow keys of a row that has the focus swipe it their way. */
export const swipeKeys: Readonly<Record<string, SwipeAction>> = { ArrowRight: 'select', ArrowLeft: 'zoom' };

/** Swipes the row of a key. Only the list knows what that does. */
export const SwipeByKey = createContext<(key: string, action: SwipeAction) => void>(() => {});
