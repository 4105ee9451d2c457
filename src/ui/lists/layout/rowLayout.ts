import type { Task } from '@/core/documents';
import type { ListRow, TreeItem } from '@/core/store/state';

/** One level of a tree. */
export const INDENT_PADDING = 18;
export const TITLE_MARGIN_BOTTOM = 7;
export const TITLE_LINE_HEIGHT = 24;
export const CHIP_LIST_HEIGHT = 24;
export const SNIPPET_PADDING_TOP = 14;
export const SNIPPET_SECTION_PADDING_TOP = 24;
export const SNIPPET_PADDING_BOTTOM = 9;
export const SNIPPET_PARENT_HEIGHT = 19;
export const SNIPPET_SECTION_HEIGHT = 48;
export const SNIPPET_DIVIDER_MARGIN_TOP = 8;
export const FAVORITE_ROW_HEIGHT = 48;

const TITLE_FONT_SIZE = 16;

export interface RowSize {
  readonly height: number;
  /** How many lines the name may take. */
  readonly numberOfLines: number;
}

export interface RowLayout {
  readonly width: number;
  /** By how much the row's texts are larger than their styles say. */
  readonly fontScale?: number;
  /** Whether a task's row has a chip line. */
  readonly hasTagSnippet: (task: Task, hasChildren: boolean) => boolean;
  readonly inFlatList?: boolean;
  readonly isTrash?: boolean;
  readonly isInAdvancedFilter?: boolean;
}

/** An item of a tree, a row that names its task or event, or a task itself. */
export type SizedRow = TreeItem | ListRow | Task;

const isTask = (row: ListRow | Task): row is Task => Boolean(row.id);

function getTaskOfRow(row: SizedRow): Task | undefined {
  if ('data' in row) return row.data.fireStoreData;
  if ('task' in row || 'event' in row) return row.task ?? undefined;
  return isTask(row) ? row : undefined;
}

/** A row's size before it is drawn, so that a list knows where each row lies. The name's lines are a guess. */
export function calculateNumberOfLines(row: SizedRow, layout: RowLayout): RowSize {
  const { width, fontScale = 1, hasTagSnippet, inFlatList, isTrash, isInAdvancedFilter } = layout;
  const task = getTaskOfRow(row);
  const name = task?.name || ('event' in row && row.event?.name) || '';
  const numberOfLines =
    (width > 0 && Math.floor((name.length * TITLE_FONT_SIZE * fontScale) / width / 1.5)) || 1;
  if (inFlatList && 'isSection' in row && row.isSection) {
    return { height: SNIPPET_SECTION_HEIGHT, numberOfLines };
  }

  const isTreeSection = !inFlatList && task?.type === 'SECTION';
  const hasChips =
    (inFlatList && !isTrash && !isInAdvancedFilter) ||
    ('sessionProps' in row && Boolean(row.sessionProps)) ||
    (task !== undefined && hasTagSnippet(task, 'hasChildren' in row && row.hasChildren));
  const space =
    (isTreeSection ? SNIPPET_SECTION_PADDING_TOP + SNIPPET_DIVIDER_MARGIN_TOP : SNIPPET_PADDING_TOP) +
    TITLE_MARGIN_BOTTOM +
    SNIPPET_PADDING_BOTTOM;
  const texts =
    numberOfLines * TITLE_LINE_HEIGHT +
    (hasChips ? CHIP_LIST_HEIGHT : 0) +
    (inFlatList ? SNIPPET_PARENT_HEIGHT : 0);
  return { height: space + Math.ceil(texts * fontScale), numberOfLines };
}
