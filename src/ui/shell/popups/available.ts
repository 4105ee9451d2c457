import type { PopUpKey } from '@/core/vocabulary';

/** The popups that the popup host can show. A control whose popup is missing here stays out of sight. */
const available: ReadonlySet<PopUpKey> = new Set();

export const isPopUpAvailable = (key: PopUpKey): boolean => available.has(key);
