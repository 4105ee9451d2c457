import type { InheritedConfigs, SchedulingPrefs, Task, TimeMap, User, ZentConfig } from '@/core/documents';
import type { DetailSnippetProps, SettingValue } from '@/core/store/viewModels';
import { InheritanceType, PostponeType } from '@/core/vocabulary';

/** The effective values of a task's settings, each with where it comes from. */

/** The task's own value, or the one that it takes over. */
export function readSetting<Value>(
  own: Value | null | undefined,
  inherited: Value | null | undefined,
): SettingValue<Value> | undefined {
  if (own) return { value: own, inherited: false };
  return inherited ? { value: inherited, inherited: true } : undefined;
}

type Flag = boolean | null | undefined;

interface FlagOptions {
  /** A stored "no" is as good as none. */
  readonly isFalseUnset?: boolean;
  /** The preference is the default of an own value, but doesn't stand in for a missing one. */
  readonly isMultiSelect?: boolean;
}

/** A yes or no from the task, an ancestor or the user's preferences, with what holds without an own value. */
export function readFlag(
  own: Flag,
  inherited: Flag,
  preferred: Flag,
  { isFalseUnset = false, isMultiSelect = false }: FlagOptions = {},
): SettingValue<boolean> | undefined {
  const isSet = (flag: Flag): flag is boolean => (isFalseUnset ? flag === true : typeof flag === 'boolean');
  if (isSet(own)) {
    return {
      value: own,
      inherited: false,
      isDefault: false,
      defaultValue: inherited ?? preferred ?? undefined,
    };
  }
  const taken = isSet(inherited) ? inherited : isMultiSelect ? undefined : preferred;
  if (typeof taken !== 'boolean') return undefined;
  return { value: taken, inherited: true, isDefault: true, defaultValue: taken };
}

/** How the subtasks are scheduled. */
export function readInheritance(
  own: ZentConfig,
  inherited: InheritedConfigs,
): NonNullable<DetailSnippetProps['inheritance']> {
  const { OFF, PARALLEL, SEQUENTIAL, OAAT } = InheritanceType;
  const takesOverOneAtATime = inherited.sequential === true && inherited.sequentialOAAT === true;
  if (own.noInheritance) return { value: OFF, inherited: false };
  if (own.sequential) {
    return (own.sequentialOAAT ?? takesOverOneAtATime)
      ? { value: OAAT, inherited: false, isDefault: false }
      : { value: SEQUENTIAL, inherited: false, isDefault: false, defaultValue: inherited.sequential };
  }
  if (own.sequential === false) return { value: PARALLEL, inherited: false };
  if (takesOverOneAtATime) return { value: OAAT, inherited: true, isDefault: true };
  return inherited.sequential
    ? { value: SEQUENTIAL, inherited: true, isDefault: true, defaultValue: true }
    : { value: PARALLEL, inherited: false };
}

/** No value where neither the task nor an ancestor has time maps and the default one doesn't count. */
export function getTimeMapIds(
  own: ZentConfig | null | undefined,
  inherited: InheritedConfigs | null | undefined,
  defaultTimeMap: TimeMap | false | null | undefined,
  isMultiSelect = false,
): SettingValue<readonly string[]> | undefined {
  if (own?.timeMapIds?.length) return { value: own.timeMapIds, inherited: false };
  if (inherited?.timeMapIds?.length) return { value: inherited.timeMapIds, inherited: true };
  return defaultTimeMap && !isMultiSelect ? { value: [defaultTimeMap.id], inherited: true } : undefined;
}

/** Whole slots, at least one. */
export function getValueOfMblAccordingUserGranularity(
  length: number,
  slotLength: number | undefined,
): number {
  if (!length || !slotLength) return length;
  return Math.max(Math.floor(length / slotLength), 1) * slotLength;
}

export function readMinimumBlockLength(
  own: ZentConfig,
  inherited: InheritedConfigs,
  preferences: SchedulingPrefs | undefined,
  isMultiSelect: boolean,
): DetailSnippetProps['mbl'] {
  const defaultValue = inherited.mbl || preferences?.defaultMbl;
  const stored = readSetting(own.mbl, inherited.mbl);
  if (stored) {
    const value = getValueOfMblAccordingUserGranularity(stored.value, preferences?.slotLength);
    return { value, inherited: stored.inherited, isDefault: stored.inherited, defaultValue };
  }
  if (isMultiSelect || !preferences) return undefined;
  return { value: defaultValue, inherited: true, isDefault: true, defaultValue };
}

/** Whether missed plans, and those without room, are put off by themselves. */
export function getAutoPostPoneFlagsForDetailSnippet(
  { zentConfig: own, inheritedConfigs: inherited }: Pick<Task, 'zentConfig' | 'inheritedConfigs'>,
  user: User | null | undefined,
): { readonly postPone: NonNullable<DetailSnippetProps['postPone']> } {
  const read = (key: 'autoPostponeMissed' | 'autoPostponeUnscheduled') =>
    readFlag(own?.[key], inherited?.[key], user?.schedulingPrefs?.[key]);
  const both = [read('autoPostponeMissed'), read('autoPostponeUnscheduled')] as const;
  const enabled = both.filter((flag) => flag?.value);
  const sources = enabled.length === 1 ? enabled : both;
  return {
    postPone: {
      value: getPostponeType(both[0]?.value, both[1]?.value),
      inherited: sources.some((flag) => flag?.inherited),
      isDefault: sources.some((flag) => flag?.isDefault),
      defaultValue: sources.some((flag) => flag?.defaultValue),
    },
  };
}

function getPostponeType(missed: boolean | undefined, unscheduled: boolean | undefined): PostponeType {
  if (missed) return unscheduled ? PostponeType.ENABLE : PostponeType.ENABLE_MISSED_PLAN;
  return unscheduled ? PostponeType.ENABLE_UNSCHEDULE_BAND_WIDTH : PostponeType.DISABLE;
}
