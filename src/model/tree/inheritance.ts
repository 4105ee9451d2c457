import type { ColorObject, InheritedConfigs, Task, ZentConfig } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { isArray, isDeepEqual, isObject, isObjectEmpty } from '@/core/utils';
import type { InheritanceType } from '@/core/vocabulary';

export const InheritanceTypeText: Readonly<Record<InheritanceType, string>> = {
  OFF: '',
  PARALLEL: 'Parallel',
  SEQUENTIAL: 'Sequential',
  OAAT: 'Sequential (one at a time)',
};

type TaskChanges = Partial<Task>;

/** Whether the task, once changed, passes its settings down. */
export const _isInheritanceEnabled = (changes: TaskChanges, task: Task): boolean =>
  !getMergedZentConfigAfterChanges(task, changes)?.noInheritance;

export const _hasNotFixedPlan = (changes: TaskChanges, task: Task): boolean =>
  !getMergedZentConfigAfterChanges(task, changes)?.hasFixedPlan;

export const getMergedZentConfigAfterChanges = (
  task: Task,
  { zentConfig }: TaskChanges,
): ZentConfig | undefined => (zentConfig ? { ...task.zentConfig, ...zentConfig } : task.zentConfig);

export const getMergedInheritedConfigAfterChanges = (
  task: Task,
  { inheritedConfigs }: TaskChanges,
): InheritedConfigs | undefined =>
  inheritedConfigs ? { ...task.inheritedConfigs, ...inheritedConfigs } : task.inheritedConfigs;

/** What a task passes down to its subtasks; null where it passes nothing. */
export type PassedSettings = {
  readonly [Key in keyof InheritedConfigs]-?: InheritedConfigs[Key] | null;
};

/**
 * A task with a fixed plan, with several plans or with its inheritance switched off keeps most settings to
 * itself; whether it is done, on hold or in the trash, its zone and its colour hold for its subtasks all the same.
 */
export function _getInheritedPropertiesFromParent(parent: Task): PassedSettings {
  const own: ZentConfig = parent.zentConfig ?? noEntries;
  const inherited: InheritedConfigs = parent.inheritedConfigs ?? noEntries;
  const hasSeveralPlans = (own.plans?.length ?? 0) > 1;
  const passesAll = _isInheritanceEnabled({}, parent) && _hasNotFixedPlan({}, parent) && !hasSeveralPlans;
  const [mine, taken]: [ZentConfig, InheritedConfigs] = passesAll ? [own, inherited] : [noEntries, noEntries];
  return {
    plans: nonEmpty(mine.plans) ?? nonEmpty(taken.plans),
    dueDate: mine.dueDate || taken.dueDate || null,
    priority: mine.priority || taken.priority || null,
    color: nonEmpty(parent.color) ?? nonEmpty(inherited.color),
    completed: eitherFlag(own.completed, inherited.completed),
    completedAt: (own.completed ? own.completedAt : inherited.completed && inherited.completedAt) || null,
    onHold: eitherFlag(own.onHold, inherited.onHold),
    inTrash: eitherFlag(parent.inTrash, inherited.inTrash),
    timeBlocked: mine.timeBlocked ?? taken.timeBlocked ?? null,
    dontSchedule: mine.dontSchedule ?? taken.dontSchedule ?? null,
    sequential: mine.sequential ?? taken.sequential ?? null,
    sequentialOAAT: mine.sequentialOAAT ?? taken.sequentialOAAT ?? null,
    noBuffer: mine.noBuffer ?? taken.noBuffer ?? null,
    autoPostponeUnscheduled: mine.autoPostponeUnscheduled ?? taken.autoPostponeUnscheduled ?? null,
    autoPostponeMissed: mine.autoPostponeMissed ?? taken.autoPostponeMissed ?? null,
    dontIgnorePreferences: mine.dontIgnorePreferences ?? taken.dontIgnorePreferences ?? null,
    timeMapOperation: mine.timeMapOperation || taken.timeMapOperation || null,
    mbl: mine.mbl || taken.mbl || null,
    budgetZoneId: own.budgetZoneId || inherited.budgetZoneId || null,
    timeMapIds: nonEmpty(mine.timeMapIds) ?? taken.timeMapIds ?? null,
  };
}

type Flag = boolean | null | undefined;

/** A "yes" on either side holds. */
const eitherFlag = (own: Flag, inherited: Flag): boolean | null =>
  own || inherited ? true : (own ?? inherited ?? null);

const nonEmpty = <Value extends ColorObject | readonly string[]>(value: Value | null | undefined) =>
  value && !isObjectEmpty(value) ? value : null;

type SettingName = keyof InheritedConfigs;

const settingNames = Object.keys(_getInheritedPropertiesFromParent({ id: '' })) as readonly SettingName[];

/** Switching inheritance off leaves these alone. */
const alwaysPassed: readonly SettingName[] = [
  'color',
  'completed',
  'completedAt',
  'onHold',
  'inTrash',
  'budgetZoneId',
];

/**
 * The inherited settings to write on a task that comes under a new parent: what the parent passes, and what the
 * task brought along from its old place is cleared.
 */
export function getInheritedConfigsFromOldAndNewPosition(
  task: Task,
  passed: PassedSettings,
): InheritedConfigs {
  const names = settingNames.filter((name) => holds(task.inheritedConfigs?.[name]) || holds(passed[name]));
  return pickSettings(passed, names);
}

/** A "no" and an empty list are values. */
function holds(value: unknown): boolean {
  if (isArray(value) || typeof value === 'boolean') return true;
  return isObject(value) ? !isObjectEmpty(value) : Boolean(value);
}

/** The settings as a subtask stores them: one that went away is null or an empty list. */
function pickSettings(passed: PassedSettings, names: readonly SettingName[]): InheritedConfigs {
  const stored = { ...passed, plans: passed.plans ?? [], timeMapIds: passed.timeMapIds ?? [] };
  return copySettings(stored, names);
}

function copySettings(settings: InheritedConfigs, names: readonly SettingName[]): InheritedConfigs {
  const copy: { -readonly [Name in SettingName]?: InheritedConfigs[Name] } = {};
  const copySetting = <Name extends SettingName>(name: Name) => {
    copy[name] = settings[name];
  };
  names.forEach(copySetting);
  return copy;
}

/**
 * What the subtasks of a changed task take over from it: what it passes otherwise than before, and what the changes
 * name, since subtasks can hold something outdated. Nothing where neither is there.
 */
export function getInheritancePropsFromParentChanges(
  before: Task,
  after: Task,
  changes: TaskChanges,
): InheritedConfigs | undefined {
  const formerlyPassed = _getInheritedPropertiesFromParent(before);
  const passed = _getInheritedPropertiesFromParent(after);
  const named = { ...changes.zentConfig, ...changes.inheritedConfigs };
  const isSwitchedOff = after.zentConfig?.noInheritance && !before.zentConfig?.noInheritance;
  const isCleared = (name: SettingName) => isSwitchedOff && !alwaysPassed.includes(name);
  const names = settingNames.filter(
    (name) => name in named || isCleared(name) || !isSameSetting(formerlyPassed[name], passed[name]),
  );
  return names.length > 0 ? pickSettings(passed, names) : undefined;
}

/** Those of the settings that the task doesn't have yet. The same record where it has none of them. */
export function getMissingSettings(task: Task, settings: InheritedConfigs): InheritedConfigs | undefined {
  const all = Object.keys(settings) as readonly SettingName[];
  const missing = all.filter((name) => !isSameSetting(task.inheritedConfigs?.[name], settings[name]));
  if (missing.length === all.length) return settings;
  return missing.length > 0 ? copySettings(settings, missing) : undefined;
}

/** An absent setting, null and an empty list mean the same here. */
const isSameSetting = (a: unknown, b: unknown): boolean =>
  a === b || isDeepEqual(isObjectEmpty(a) ? null : (a ?? null), isObjectEmpty(b) ? null : (b ?? null));
