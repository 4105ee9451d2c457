import { isForComposedText } from '@/ui/kit/composedText';
import { isAtDesk } from '@/ui/kit/mouse';
import type { EnterProps } from './types';

/** For the field of a sheet: at a desk Enter does what the sheet's save button does, and a field that stays keeps the focus. */
export const saveOnEnter = (save: (() => void) | undefined): EnterProps =>
  save
    ? {
        onKeyPress(event) {
          const { nativeEvent } = event;
          if (!(nativeEvent instanceof KeyboardEvent) || nativeEvent.key !== 'Enter') return;
          // With Shift it begins a line.
          if (isForComposedText(nativeEvent) || nativeEvent.shiftKey || !isAtDesk()) return;
          // It would go on to press the button that gets the focus back.
          event.preventDefault();
          if (!nativeEvent.repeat) save();
        },
      }
    : {};
