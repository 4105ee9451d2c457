import type { ZentConfig } from '@/core/documents';
import type { PostponeType } from '@/core/vocabulary';

/** What the user reads. */
export const PostponeUIText = {
  ENABLE: 'Enabled',
  DISABLE: 'Disabled',
  ENABLE_MISSED_PLAN: 'Enabled for missed plans only',
  ENABLE_UNSCHEDULE_BAND_WIDTH: 'Enabled for tight bandwidth only',
} as const satisfies Readonly<Record<PostponeType, string>>;

type PostponeFlags = Required<Pick<ZentConfig, 'autoPostponeMissed' | 'autoPostponeUnscheduled'>>;

/** What a task stores for it. "DEFAULT" takes its own choice away. */
export const PostponeUIValue = {
  ENABLE: { autoPostponeMissed: true, autoPostponeUnscheduled: true },
  DISABLE: { autoPostponeMissed: false, autoPostponeUnscheduled: false },
  ENABLE_MISSED_PLAN: { autoPostponeMissed: true, autoPostponeUnscheduled: false },
  ENABLE_UNSCHEDULE_BAND_WIDTH: { autoPostponeMissed: false, autoPostponeUnscheduled: true },
  DEFAULT: { autoPostponeMissed: null, autoPostponeUnscheduled: null },
} as const satisfies Readonly<Record<PostponeType | 'DEFAULT', PostponeFlags>>;
