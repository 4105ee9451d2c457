import { getFormattedDuration } from '@/core/dates';
import type { PlansById } from '@/core/store/state';

type Minutes = number | null | undefined;

const durationOptions: readonly number[] = [5, 10, 15, 20, 30, 45, 60, 120, 180, 240, 300, 360, 420, 480];

/** The minutes that the duration popup offers. */
export const getDurationOptions = () => durationOptions;

export const getFirstPlanIdForDuration = (directPlans: PlansById | null | undefined, enabled: boolean) =>
  enabled && directPlans ? Object.keys(directPlans)[0] : undefined;

/** A block that is only a part of its task's work shows both. */
export function getDurationLabel(taskDuration: Minutes, eventDuration: Minutes): string | undefined {
  const [ofTask, ofEvent] = [getFormattedDuration(taskDuration), getFormattedDuration(eventDuration)];
  const isPart =
    typeof taskDuration === 'number' && typeof eventDuration === 'number' && eventDuration < taskDuration;
  return isPart ? `${ofEvent} / ${ofTask}` : (ofTask ?? ofEvent);
}
