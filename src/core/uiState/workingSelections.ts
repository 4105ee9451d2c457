import { shallowEqual } from 'react-redux';
import {
  getSelectedBudgetsByPopup,
  getSelectedColorByPopUp,
  getSelectedDateRangeByPopup,
  getSelectedTagsByPopup,
  getSelectedTimeMapsByPopup,
} from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { ApplicationState, DateRange, RootState } from '@/core/store/state';

// What a popup writes here instead of to the task, while the form that opened it is still unsaved.

type Ids = readonly string[];
type MaybeIds = Ids | null | undefined;
type Flag = boolean | null;

/** What a picker does to a list of chosen ids. */
export interface SelectionChange {
  readonly ids?: MaybeIds;
  readonly add?: Flag;
  readonly clear?: Flag;
  readonly replaceId?: string | null;
  readonly replaceAll?: Flag;
}

/** The first of the change's instructions counts, in the order below; without any, the ids are taken away. */
function merge(current: Ids, { ids, add, clear, replaceId, replaceAll }: SelectionChange): Ids {
  if (clear) return [];
  if (!ids) return current;
  if (replaceAll) return ids;
  let merged: Ids;
  if (replaceId) merged = current.flatMap((id) => (id === replaceId ? ids : id));
  else if (add) merged = [...current, ...ids];
  else merged = current.filter((id) => !ids.includes(id));
  return [...new Set(merged)];
}

const listOf =
  (
    type: ActionType,
    field: 'selectedTimeMapsByPopup' | 'selectedTagsByPopup' | 'selectedBudgetsByPopup',
    select: (state: RootState) => Ids,
  ) =>
  (change: SelectionChange): Operation =>
  (dispatch, getState) => {
    const current = select(getState());
    const ids = merge(current, change);
    if (!shallowEqual(current, ids)) dispatch({ type, payload: { [field]: ids } });
  };

const changeTimeMaps = listOf(
  ActionType.UPDATE_SELECTED_TIME_MAP_BY_POPUP,
  'selectedTimeMapsByPopup',
  getSelectedTimeMapsByPopup,
);
export const changeSelectedTags = listOf(
  ActionType.UPDATE_SELECTED_TAGS_BY_POPUP,
  'selectedTagsByPopup',
  getSelectedTagsByPopup,
);
export const changeSelectedBudgets = listOf(
  ActionType.UPDATE_SELECTED_BUDGETS_BY_POPUP,
  'selectedBudgetsByPopup',
  getSelectedBudgetsByPopup,
);

export const updateSelectedTimeMapsByPopup = (
  ids: MaybeIds,
  add?: Flag,
  clear?: Flag,
  replaceId?: string | null,
  replaceAll?: Flag,
): Operation => changeTimeMaps({ ids, add, clear, replaceId, replaceAll });

/** Without a type, the range loses the one that it had. */
export const updateSelectedDateRangeByPopup =
  (range?: Partial<DateRange> | null, clear?: boolean | null, type?: string | null): Operation =>
  (dispatch, getState) => {
    const current = getSelectedDateRangeByPopup(getState());
    const selectedDateRangeByPopup: DateRange = clear
      ? { startDate: null, endDate: null, type: null }
      : { ...current, ...range, type };
    if (shallowEqual(current, selectedDateRangeByPopup)) return;
    dispatch({
      type: ActionType.UPDATE_SELECTED_DATE_RANGE_BY_POPUP,
      payload: { selectedDateRangeByPopup },
    });
  };

export const updateSelectedColorByPopUp =
  (color?: ApplicationState['selectedColorByPopUp'], clear?: boolean | null): Operation =>
  (dispatch, getState) => {
    const selectedColorByPopUp = clear || !color ? null : color;
    if (shallowEqual(getSelectedColorByPopUp(getState()), selectedColorByPopUp)) return;
    dispatch({ type: ActionType.UPDATE_SELECTED_COLOR_BY_POPUP, payload: { selectedColorByPopUp } });
  };

export const updateSelectedFilterObjectByPopup = (
  selectedFilterObjectByPopup: ApplicationState['selectedFilterObjectByPopup'],
) => ({
  type: ActionType.UPDATE_SELECTED_FILTER_OBJECT_BY_POPUP,
  payload: { selectedFilterObjectByPopup },
});
