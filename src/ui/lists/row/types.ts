import type { SessionId } from '@/core/documents';
import type { ListRow } from '@/core/store/state';

export interface ListSnippetProps {
  /** An event without a task has none. */
  readonly taskId: string | undefined;
  readonly uniqueKey: string;
  readonly indent?: number;
  readonly isExpanded?: boolean;
  readonly hasChildren?: boolean;
  /** The floating copy of a dragged row. */
  readonly isHoverElement?: boolean;
  readonly handleExpandCollapseInState?: (taskId: string, isExpanded: boolean) => void;
  /** Without it the row is as high as its content. */
  readonly height?: number;
  /** 0 is no limit. */
  readonly numberOfLines?: number;
  readonly eventId?: string;
  /** Makes it the row of that session. */
  readonly sessionIdParam?: SessionId | null;
  /** The plan whose duration is shown. */
  readonly planIdParam?: string | null;
  /** Minutes that count in place of every other duration. */
  readonly durationParam?: number | null;
  readonly eventDurationParam?: number | null;
  readonly isCompletedParam?: boolean;
  readonly isFixedEventParam?: boolean;
  readonly isFlatList?: boolean;
  readonly isInAdvancedFilter?: boolean;
  /** The list's own item for a key, which stands for the row in the selection. */
  readonly getItemDataFromContainer?: (uniqueKey: string) => ListRow | undefined;
}
