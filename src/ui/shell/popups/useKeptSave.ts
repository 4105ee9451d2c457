import { useEffect, useRef } from 'react';

/**
 * Runs one save after another, and closes the popup once the device has what was typed. An opening that has gone
 * meanwhile closes no later one.
 */
export function useKeptSave(close: () => void) {
  const isSaving = useRef(false);
  const isOver = useRef(false);
  useEffect(() => {
    isOver.current = false;
    return () => {
      isOver.current = true;
    };
  }, []);
  return async (save: () => boolean | Promise<boolean>): Promise<void> => {
    if (isSaving.current) return;
    isSaving.current = true;
    try {
      if ((await save()) && !isOver.current) close();
    } finally {
      isSaving.current = false;
    }
  };
}
