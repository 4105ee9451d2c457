import { useLayoutEffect, useMemo } from 'react';
import { useEvent } from '@/ui/kit/useEvent';

/** How far the lists on the way to the shown one are scrolled, the first of them first. */
const offsets = new Map<string, number>();

/** Going back to a list finds it as it was left. A list that is entered anew begins at its top. */
export function useKeptOffset(list: string | undefined) {
  const initialOffset = useMemo(() => offsets.get(list ?? ''), [list]);
  useLayoutEffect(() => {
    if (list === undefined) return;
    const names = [...offsets.keys()];
    const isBack = names.includes(list);
    if (isBack) for (const name of names.slice(names.indexOf(list) + 1)) offsets.delete(name);
    else offsets.set(list, 0);
  }, [list]);
  const keepOffset = useEvent((offset: number) => {
    if (list !== undefined) offsets.set(list, offset);
  });
  return { initialOffset, keepOffset };
}
