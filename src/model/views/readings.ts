import type { InheritedConfigs, SessionException, Task, ZentConfig } from '@/core/documents';
import { getLevelOfNumber } from '@/queries/priorities/numbers';

export interface PriorityLevelReading {
  /** 1 to 9. */
  readonly value: number;
  readonly inherited: boolean;
  /** Neither the task nor an ancestor has a priority. */
  readonly isDefault?: true;
}

export function getPriorityLevelOfTask(
  own: ZentConfig | null | undefined,
  inherited: InheritedConfigs | null | undefined,
  effectivePriority: number | null | undefined,
): PriorityLevelReading | undefined {
  if (own?.priority) return { value: getLevelOfNumber(own.priority), inherited: false };
  if (inherited?.priority) return { value: getLevelOfNumber(inherited.priority), inherited: true };
  if (!effectivePriority) return undefined;
  return { value: getLevelOfNumber(effectivePriority), inherited: true, isDefault: true };
}

/** A row of the search box that stands for one session of a task. */
export interface SessionSearchRow {
  readonly task: Task;
  readonly sessionProps: SessionException;
  /** The session's date or time in words. */
  readonly text: string;
}

/** What tells the rows of one task's sessions apart, for the list and for the reader. */
export const getIdForSessions = ({ task, sessionProps, text }: SessionSearchRow) => ({
  id: `${task.id}${sessionProps.sessionId?.start ?? ''}`,
  name: `${task.name ?? ''} - ${text}`,
});
