import { createContext, useContext, useEffect } from 'react';
import { useAlert } from '@/ui/kit/dialogs';
import { useEvent } from '@/ui/kit/useEvent';
import { usePageGuard } from '@/ui/kit/usePageGuard';

type HasTyped = () => boolean;

/** One popup's fields, each with its answer to whether a text would be lost. */
export type TypedTexts = Set<HasTyped>;

const TypedTextsContext = createContext<TypedTexts>(new Set());
export const TypedTextsOfPopUp = TypedTextsContext.Provider;

/** Stands in a popup whose text is lost when it closes without saving. All ways out then ask first. */
export function TypedText({ exists }: { readonly exists: HasTyped }) {
  const texts = useContext(TypedTextsContext);
  const hasTyped = useEvent(exists);
  usePageGuard(exists);
  useEffect(() => {
    texts.add(hasTyped);
    return () => {
      texts.delete(hasTyped);
    };
  }, [texts]);
  return null;
}

/** Leaves at once, or after a question if a text would be lost. */
export function useDiscardQuestion() {
  const { createTwoButtonAlert } = useAlert();
  return (hasTyped: boolean, leave: () => void): void => {
    if (hasTyped) createTwoButtonAlert('Discard Changes?', undefined, 'No', undefined, 'Yes', leave, true);
    else leave();
  };
}

/** For the frame of a popup, and for each button in it that closes it without saving. */
export function useWayOut(ownTexts?: TypedTexts) {
  const outerTexts = useContext(TypedTextsContext);
  const ask = useDiscardQuestion();
  return (leave: () => void): void =>
    ask(
      [...(ownTexts ?? outerTexts)].some((hasTyped) => hasTyped()),
      leave,
    );
}
