import type { Criterion, CriterionValue } from '@/core/documents';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import { NodeTimeMapOperation } from '@/core/vocabulary';
import { getSelectedFilterValues, type REDUCER_TYPE } from '@/data/filters/editorActions';
import { type CriteriaType, SortField, SortOrder } from '@/data/filters/vocabulary';

type Text = string | null;
type Answer = boolean | null;
type Value = CriterionValue | null;

/** What the user has chosen. Where a criterion's field is absent or null, the filter has none of its kind. */
export interface AdvancedFilterEditorState {
  /** An id as loaded, the criterion's value after a choice. */
  readonly selectedTaskId?: Text | Value;
  readonly searchKeywords?: Text;
  readonly filterTitle?: Text;
  readonly sort?: Text;
  readonly sortOrder?: Text;
  /** Absent counts as "OR". */
  readonly tagOperation?: Text;
  readonly timeMapOperation?: Text;
  readonly selectedPlanStatus?: Text;
  readonly cascadingPlanType?: Text;
  readonly isCompleted?: Answer;
  readonly isTimeBlocked?: Answer;
  readonly isRecurring?: Answer;
  readonly isDependent?: Answer;
  readonly isFavorite?: Answer;
  readonly isLeaf?: Answer;
  readonly duration?: Value;
  readonly planDateRange?: Value;
  readonly blocksDateRange?: Value;
  readonly dueDateDateRange?: Value;
  readonly completedInRange?: Value;
  readonly createdInDateRange?: Value;
  readonly updatedInDateRange?: Value;
  // The phone has no controls for these. The last two are a bare value as loaded, a criterion after a choice.
  readonly captureType?: Text;
  readonly isSection?: Answer;
  readonly priority?: number | Criterion | null;
  readonly isOnHold?: Answer | Criterion;
}

export type EditorField = keyof AdvancedFilterEditorState;

const fieldOfAction = {
  SET_TIME_MAP_OPERATION: 'timeMapOperation',
  SET_TAG_OPERATION: 'tagOperation',
  TITLE: 'filterTitle',
  PLAN_STATUS: 'selectedPlanStatus',
  CAPTURE_TYPE: 'captureType',
  SELECTED_TASK_ID: 'selectedTaskId',
  SEARCH_KEYWORDS: 'searchKeywords',
  IS_TIME_BLOCKED: 'isTimeBlocked',
  IS_RECURRING: 'isRecurring',
  DURATION: 'duration',
  CASCADING_PLAN_TYPE: 'cascadingPlanType',
  IS_DEPENDENT: 'isDependent',
  IS_FAVORITE: 'isFavorite',
  IS_COMPLETED: 'isCompleted',
  PLAN_DATE_RANGE: 'planDateRange',
  BLOCKS_DATE_RANGE: 'blocksDateRange',
  DUE_DATE_DATE_RANGE: 'dueDateDateRange',
  COMPLETED_IN_DATE_RANGE: 'completedInRange',
  CREATED_IN_DATE_RANGE: 'createdInDateRange',
  UPDATED_IN_DATE_RANGE: 'updatedInDateRange',
  SORT: 'sort',
  SORT_ORDER: 'sortOrder',
  IS_LEAF: 'isLeaf',
  IS_SECTION: 'isSection',
  PRIORITY: 'priority',
  IS_ON_HOLD: 'isOnHold',
} as const satisfies Partial<Record<REDUCER_TYPE, EditorField>>;

export interface FieldAction {
  readonly type: Exclude<REDUCER_TYPE, 'LOAD_ALL'>;
  readonly payload?: AdvancedFilterEditorState[EditorField];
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
    default:
      return { ...state, [fieldOfAction[action.type]]: action.payload };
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
  const read = (type: CriteriaType) => getSelectedFilterValues(filter, type);
  const readRange = (type: CriteriaType): CriterionValue | undefined => {
    const { string, number, lowerBound, upperBound } = read(type);
    const parts = Object.entries({ string, number, lowerBound, upperBound }).filter(([, part]) => part);
    return parts.length > 0 ? Object.fromEntries(parts) : undefined;
  };
  const { exist: hasDuration, lowerBound, upperBound } = read('DURATION');
  return withoutAbsent({
    sort: filter.sort ?? '',
    sortOrder: filter.sortOrder,
    filterTitle: filter.name ?? '',
    selectedTaskId: read('PARENT').string,
    searchKeywords: read('KEYWORDS').string,
    selectedPlanStatus: read('STATUS').string,
    cascadingPlanType: read('SCHEDULING_PLAN_TYPE').string,
    captureType: read('CAPTURE_TYPE').string,
    tagOperation: read('TAG').string,
    timeMapOperation: read('TIME_MAP').string,
    isCompleted: read('COMPLETED').boolean,
    isRecurring: read('RECURRING').boolean,
    isFavorite: read('FAVORITE').boolean,
    isDependent: read('DEPENDENT').boolean,
    isTimeBlocked: read('TIME_BLOCKED').boolean,
    isOnHold: read('ON_HOLD').boolean,
    isSection: read('SECTION').boolean,
    priority: read('PRIORITY').number,
    duration: hasDuration ? { lowerBound, upperBound } : undefined,
    planDateRange: readRange('SCHEDULE_PLAN'),
    blocksDateRange: readRange('SCHEDULE_BLOCKS'),
    dueDateDateRange: readRange('SCHEDULE_DUE'),
    completedInRange: readRange('COMPLETED_IN'),
    createdInDateRange: readRange('CREATED_IN'),
    updatedInDateRange: readRange('UPDATED_IN'),
  });
}

/** Keeps null, which is a value to the database. */
export function withoutAbsent<Fields extends object>(fields: Fields): Partial<Fields> {
  const present: Partial<Fields> = {};
  for (const name in fields) if (fields[name] !== undefined) present[name] = fields[name];
  return present;
}
