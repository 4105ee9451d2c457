import * as rows from '@/model/views/rowChips';
import { query } from '@/operations/commands';
import type { MaybeTask } from './insertion';

/** Whether the task's row has a second line, with its settings. */
export const hasTagSnippet = (task: MaybeTask, hasChildren = false) =>
  query((state) => rows.hasTagSnippet(state, task, hasChildren));
