export { Chip } from './Chip';
export { ChipRow } from './ChipRow';
export { ColorCircle } from './ColorCircle';
export { DurationChip } from './DurationChip';
export { getDurationOptions, getFirstPlanIdForDuration } from './durations';
export { IconButton } from './IconButton';
export { TagTimeMapBudgetChip, TagTimeMapBudgetChipList } from './labelChips';
export { PlanStatusIcon } from './PlanStatusIcon';
export { PlanChip, RecurringChip, TimeChip } from './planChips';
export { CascadeChip, type Choice, SequentialChip, TimeBlockedChip, useChoices } from './settingChips';
export {
  EXTRA_MARGIN_LEFT,
  getAddEditTaskChipStyle,
  MARGIN_BOTTOM,
  MARGIN_LEFT,
  MARGIN_RIGHT,
} from './styles';
export { type ChipMargins, useChipFrame } from './useChipFrame';
export { ZtDueDateChip } from './ZtDueDateChip';
