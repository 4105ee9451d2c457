import { isItemSelectedUtil } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';

export const isItemSelected =
  (itemKey: string, checkPopups = true): Operation<boolean> =>
  (_dispatch, getState) =>
    isItemSelectedUtil(getState(), itemKey, checkPopups);

export const getTaskIdFromUniqueKey = (key: unknown): string | undefined =>
  typeof key === 'string' ? key.split('-')[0] : undefined;

export const getVirtualListId = (id: string, isPopup: boolean): string =>
  `${isPopup ? 'zt-virtualized-list-pop-up' : 'zt-virtualized-list'}-${id}`;
