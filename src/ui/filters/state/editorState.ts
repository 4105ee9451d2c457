import type { FilterObject } from '@/core/shared/shareCodeValues';
import { NodeTimeMapOperation } from '@/core/vocabulary';
import { criterionKinds } from '@/data/filters/criterionKinds';
import {
  type CriterionField,
  criterionRecords,
  getSelectedFilterValues,
  type REDUCER_TYPE,
} from '@/data/filters/editorActions';
import type { Choice } from '@/data/filters/valueForms';
import { SortField, SortOrder } from '@/data/filters/vocabulary';

type Text = string | null;

/** What the user has chosen. Where a criterion's field is absent or null, the filter has none of its kind. */
export type AdvancedFilterEditorState = { readonly [Field in CriterionField]?: Choice } & {
  readonly searchKeywords?: Text;
  readonly filterTitle?: Text;
  readonly sort?: Text;
  readonly sortOrder?: Text;
  /** Absent counts as "OR". */
  readonly tagOperation?: Text;
  readonly timeMapOperation?: Text;
};

export type EditorField = keyof AdvancedFilterEditorState;

const fieldOfAction: ReadonlyMap<REDUCER_TYPE, EditorField> = new Map<REDUCER_TYPE, EditorField>([
  ['SET_TIME_MAP_OPERATION', 'timeMapOperation'],
  ['SET_TAG_OPERATION', 'tagOperation'],
  ['TITLE', 'filterTitle'],
  ['SEARCH_KEYWORDS', 'searchKeywords'],
  ['SORT', 'sort'],
  ['SORT_ORDER', 'sortOrder'],
  ...criterionRecords.map(({ action, field }) => [action, field] as const),
]);

export interface FieldAction {
  readonly type: Exclude<REDUCER_TYPE, 'LOAD_ALL'>;
  readonly payload?: Choice;
}

export type EditorAction =
  FieldAction | { readonly type: 'LOAD_ALL'; readonly payload: AdvancedFilterEditorState };

const { AND, OR } = NodeTimeMapOperation;
const flip = (operation: Text | undefined) => (operation === OR ? AND : OR);

export function advancedFilterEditorReducer(
  state: AdvancedFilterEditorState,
  action: EditorAction,
): AdvancedFilterEditorState {
  switch (action.type) {
    case 'LOAD_ALL':
      return action.payload;
    case 'TOGGLE_TAG_OPERATION':
      return { ...state, tagOperation: flip(state.tagOperation) };
    case 'TOGGLE_TIME_MAP_OPERATION':
      return { ...state, timeMapOperation: flip(state.timeMapOperation) };
    default: {
      const field = fieldOfAction.get(action.type);
      return field ? { ...state, [field]: action.payload } : state;
    }
  }
}

export const getInitialState = (
  rootId: string | undefined,
  searchKeywords?: string,
): AdvancedFilterEditorState => ({
  timeMapOperation: OR,
  tagOperation: OR,
  selectedTaskId: rootId,
  searchKeywords,
  sort: SortField.TREE_ORDER,
  sortOrder: SortOrder.ASC,
});

/** The record that stands for a filter. What the filter has no criterion for is left out. */
export function getStateOfFilter(filter: FilterObject): AdvancedFilterEditorState {
  const choices = criterionRecords.map(({ type, field }) => {
    const values = getSelectedFilterValues(filter, type);
    return [field, values.exist ? criterionKinds[type].value.read(values) : undefined];
  });
  return withoutAbsent<AdvancedFilterEditorState>({
    ...Object.fromEntries(choices),
    sort: filter.sort ?? '',
    sortOrder: filter.sortOrder,
    filterTitle: filter.name ?? '',
    searchKeywords: getSelectedFilterValues(filter, 'KEYWORDS').string,
    tagOperation: getSelectedFilterValues(filter, 'TAG').string,
    timeMapOperation: getSelectedFilterValues(filter, 'TIME_MAP').string,
  });
}

/** Keeps null, which is a value to the database. */
export function withoutAbsent<Fields extends object>(fields: Fields): Partial<Fields> {
  const present: Partial<Fields> = {};
  for (const name in fields) if (fields[name] !== undefined) present[name] = fields[name];
  return present;
}
