import type { Budget, Tag } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { changeSelectedBudgets, changeSelectedTags, type SelectionChange } from '@/core/uiState/actions';
import { createTag } from './tags/tags';
import { createBudget } from './zones/zones';

/** A picker's choice, which may be a document that is still to be created. It is then added to those chosen. */
const withNew =
  <Document>(
    change: (selection: SelectionChange) => Operation,
    create: (document: Document) => Operation<string | undefined>,
  ) =>
  (
    ids: SelectionChange['ids'],
    add?: SelectionChange['add'],
    clear?: SelectionChange['clear'],
    replaceId?: SelectionChange['replaceId'],
    newDocument?: Document | null,
    replaceAll?: SelectionChange['replaceAll'],
  ): Operation =>
  (dispatch) => {
    if (!newDocument) {
      dispatch(change({ ids, add, clear, replaceId, replaceAll }));
      return;
    }
    const id = dispatch(create(newDocument));
    if (id) dispatch(change({ ids: [id], add: true }));
  };

export const updateSelectedTagsByPopup = withNew<Tag>(changeSelectedTags, createTag);
export const updateSelectedBudgetsByPopup = withNew<Budget>(changeSelectedBudgets, (budget) => (dispatch) => {
  const id = dispatch(createBudget(budget));
  // Without a name it was refused, and no task may name it.
  return budget.name ? id : undefined;
});
