import { getInitialColorObj } from '@/core/colors';
import type { AdvancedFilter, ColorObject, Criterion, CriterionValue } from '@/core/documents';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { RootState, SnackbarArgs } from '@/core/store/state';
import { isDeepEqual } from '@/core/utils/equality';
import { NodeTimeMapOperation } from '@/core/vocabulary';
import { addCriteria, removeCriteria } from '@/data/filters/criteria';
import type { CriteriaType } from '@/data/filters/criterionKinds';
import { criterionRecords, getSelectedFilterValues } from '@/data/filters/editorActions';
import { keepExistingIds, type ListKind, listKinds } from '@/data/filters/validity';
import type { Choice } from '@/data/filters/valueForms';
import {
  type AdvancedFilterEditorState,
  advancedFilterEditorReducer,
  type EditorField,
  type FieldAction,
  getInitialState,
  getStateOfFilter,
  withoutAbsent,
} from './editorState';

/** An opening of the editor: the user's choices, and the filter that they make. */
export interface Draft {
  readonly state: AdvancedFilterEditorState;
  /** What is shown, previewed and saved. Its criteria are sorted by type. */
  readonly filter: FilterObject;
  /** The stored version that the user's edits are counted from, sorted likewise. Empty for a new filter. */
  readonly baseline: FilterObject;
  /** Why a choice didn't reach the filter: a new object for each refusal. */
  readonly refusal?: SnackbarArgs;
}

const byType = (a: Criterion, b: Criterion) => Number(a.type > b.type) - Number(a.type < b.type);

const sorted = (filter: FilterObject): FilterObject =>
  filter.criteria ? { ...filter, criteria: [...filter.criteria].sort(byType) } : filter;

export function openDraft(
  stored: AdvancedFilter | null,
  rootId: string | undefined,
  keywords?: string,
): Draft {
  if (stored) {
    const filter = sorted(stored);
    return { state: getStateOfFilter(filter), filter, baseline: filter };
  }
  const state = getInitialState(rootId, keywords);
  const filter = { sort: state.sort, sortOrder: state.sortOrder, color: getInitialColorObj() };
  return setCriterion({ state, filter, baseline: {} }, 'PARENT', toValue(rootId));
}

/** A change that changes nothing keeps the filter's object, so that no preview runs for it. */
function setFields(draft: Draft, fields: FilterObject): Draft {
  const filter = sorted({ ...draft.filter, ...fields });
  return isDeepEqual(filter, draft.filter) ? draft : { ...draft, filter };
}

function setCriterion(draft: Draft, type: CriteriaType, value: CriterionValue | null): Draft {
  const { result, error } = value
    ? addCriteria(draft.filter, type, value)
    : removeCriteria(draft.filter, type);
  return error ? { ...draft, refusal: { message: error } } : setFields(draft, result ?? {});
}

function toValue(choice: Choice | undefined): CriterionValue | null {
  if (typeof choice === 'boolean') return { boolean: choice };
  if (!choice) return null;
  if (typeof choice === 'string') return { string: choice };
  if (typeof choice === 'number') return { number: choice };
  return withoutAbsent('value' in choice ? choice.value : choice);
}

const operationFields = { TAG: 'tagOperation', TIME_MAP: 'timeMapOperation' } as const;

export const getIds = (filter: FilterObject, kind: ListKind): readonly string[] =>
  getSelectedFilterValues(filter, kind).list;

/** Takes a choice into the record and from there into the filter. Typed texts wait for the two functions below. */
export function choose(former: Draft, action: FieldAction): Draft {
  const state = advancedFilterEditorReducer(former.state, action);
  const hasChanged = (field: EditorField) => state[field] !== former.state[field];
  let draft: Draft = { ...former, state };
  for (const { field, type } of criterionRecords) {
    if (hasChanged(field)) draft = setCriterion(draft, type, toValue(state[field]));
  }
  for (const kind of ['TAG', 'TIME_MAP'] as const) {
    if (hasChanged(operationFields[kind])) draft = setIds(draft, kind, getIds(draft.filter, kind));
  }
  for (const field of ['sort', 'sortOrder'] as const) {
    if (hasChanged(field)) draft = setFields(draft, { [field]: state[field] });
  }
  return draft;
}

export function takeName(draft: Draft): Draft {
  const name = draft.state.filterTitle ?? '';
  return name === (draft.filter.name ?? '') ? draft : setFields(draft, { name });
}

export function takeKeywords(draft: Draft): Draft {
  const text = draft.state.searchKeywords ?? '';
  const taken = getSelectedFilterValues(draft.filter, 'KEYWORDS').string ?? '';
  return text === taken ? draft : setCriterion(draft, 'KEYWORDS', toValue(text));
}

export const takeTypedTexts = (draft: Draft): Draft => takeKeywords(takeName(draft));

export function setIds(draft: Draft, kind: ListKind, list: readonly string[]): Draft {
  if (list.length === 0) return setCriterion(draft, kind, null);
  const operation = kind === 'ZONE' ? null : draft.state[operationFields[kind]];
  return setCriterion(draft, kind, { string: operation ?? NodeTimeMapOperation.OR, list });
}

/** What was deleted since it was chosen is on no picker's list, so the user can't take it out. */
export const dropDeletedIds = (draft: Draft, state: RootState): Draft =>
  listKinds.reduce((former, kind) => {
    const ids = getIds(former.filter, kind);
    const existing = keepExistingIds(state, kind, ids);
    return existing.length === ids.length ? former : setIds(former, kind, existing);
  }, draft);

export const setColor = (draft: Draft, color: ColorObject | null): Draft =>
  setFields(draft, { color: color ?? getInitialColorObj() });

/** The fields of the filter that differ from its stored version. */
export const getChanges = ({ filter, baseline }: Draft): FilterObject =>
  Object.fromEntries(Object.entries(filter).filter(([field, value]) => !isDeepEqual(value, baseline[field])));

export const hasUserChangedFilter = (draft: Draft): boolean =>
  Object.keys(getChanges(takeTypedTexts(draft))).length > 0;

/** What the editor is told where it serves the priority board. */
interface BoardEditing {
  readonly filterObjOnly?: boolean;
  readonly hasParentFilterChange?: boolean;
  readonly filterTitle?: string | null;
}

/** The parent is always there, and selects nothing by itself. For the board it can be enough. */
export function isSaveActive(filter: FilterObject, board: BoardEditing = {}): boolean {
  if (board.filterObjOnly && board.hasParentFilterChange) return true;
  return (filter.criteria?.length ?? 0) > (board.filterTitle ? 0 : 1);
}

/** Lays the user's unsaved edits over a new stored version, field by field and criterion by criterion. */
export function takeStoredVersion(former: Draft, stored: AdvancedFilter): Draft {
  const baseline = sorted(stored);
  if (isDeepEqual(baseline, former.baseline)) return former;
  // The editor was opened before its filter had arrived.
  if (!former.baseline.id) return openDraft(stored, undefined);

  const draft = takeTypedTexts(former);
  const ofType = ({ criteria }: FilterObject, type: string) =>
    criteria?.filter((one) => one.type === type) ?? [];
  const isEdited = ({ type }: Criterion) =>
    !isDeepEqual(ofType(draft.filter, type), ofType(draft.baseline, type));
  const criteria = [
    ...(baseline.criteria ?? []).filter((criterion) => !isEdited(criterion)),
    ...(draft.filter.criteria ?? []).filter(isEdited),
  ];
  const changes = getChanges(draft);
  const filter = sorted({ ...baseline, ...changes, ...(changes.criteria && { criteria }) });
  return { ...draft, state: getStateOfFilter(filter), filter, baseline };
}
