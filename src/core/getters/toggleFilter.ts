import type { ToggleFilter } from '@/core/store/state';
import { PlanOption } from '@/core/vocabulary';

/** Whether the quick filter leaves tasks out by their plans, which the lists then say. */
export const isTaskStatusBarActive = ({ planOption }: ToggleFilter): boolean =>
  planOption !== PlanOption.SHOW_ALL;
