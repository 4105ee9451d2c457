/*
 * Reads the settings of a task detail by path, each getter with a default that replaces undefined
 * and nothing else. Many settings are objects that hold a `value` next to marks such as
 * `inherited` or `isDefault`, so there are getters for a whole setting and for its parts.
 */
import { gettersOf, noEntries, noItems } from '@/core/getters/field';
import type { DetailSnippetProps } from '@/core/store/viewModels';

type MaybeDetail = DetailSnippetProps | null | undefined;

const field = gettersOf<MaybeDetail>();

/** The settings of the open task. The defaults differ where the screens tell "none" from "no". */
export const getDetailedSnippetId = field('id', null);

/**
 * An absent list gives null and a stored `[]` stays `[]`, so the two can be told apart; the
 * dependencies below fold both into an empty list.
 */
export const getDetailedSnippetTagIds = field('tagIds', null);
export const getDetailedSnippetDependencies = field('dependencies', noItems);
export const getDetailedSnippetBudgetZoneId = field('budgetZoneId.value', null);
export const getDetailedSnippetBudgetZoneIdInherited = field('budgetZoneId.inherited', false);
/**
 * Returns the whole setting, while the next getter steps into it: `dueDate: { value: null }` gives
 * the object here and null there.
 */
export const getDetailedSnippetDueDate = field('dueDate', null);
export const getDetailedSnippetDueDateValue = field('dueDate.value', null);
/**
 * Null, not the false used for the budget zone, keeps an unset mark apart from a stored false.
 */
export const getDetailedSnippetDueDateInherited = field('dueDate.inherited', null);
export const getDetailedSnippetDontScheduleInherited = field('dontSchedule.inherited', false);
/**
 * The fallback object is frozen and shared with other getters, so callers must copy it before
 * changing anything.
 */
export const getDetailedSnippetInheritance = field('inheritance', noEntries);
export const getDetailedSnippetTimeBlocked = field('timeBlocked', noEntries);
export const getDetailedSnippetTimeBlockedValue = field('timeBlocked.value', null);
export const getDetailedSnippetTimeBlockedIsDefault = field('timeBlocked.isDefault', false);
export const getDetailedSnippetTimeBlockedDefaultValue = field('timeBlocked.defaultValue', null);
export const getDetailedSnippetMbl = field('mbl', noEntries);
export const getDetailedSnippetMblValue = field('mbl.value', null);
export const getDetailedSnippetMblIsDefault = field('mbl.isDefault', false);
export const getDetailedSnippetMblDefaultValue = field('mbl.defaultValue', null);
export const getDetailedSnippetNoBuffer = field('noBuffer', noEntries);
export const getDetailedSnippetNoBufferValue = field('noBuffer.value', null);
export const getDetailedSnippetNoBufferInherited = field('noBuffer.inherited', null);
export const getDetailedSnippetNoBufferIsDefault = field('noBuffer.isDefault', false);
export const getDetailedSnippetNoBufferDefaultValue = field('noBuffer.defaultValue', null);
export const getDetailedSnippetPostPoneValue = field('postPone.value', '');
export const getDetailedSnippetPostPoneInherited = field('postPone.inherited', false);
export const getDetailedSnippetAutoDeferData = field('autoDeferData', noEntries);
export const getDetailedSnippetAutoDeferDataValue = field('postPone.value', null);
export const getDetailedSnippetAutoDeferDataIsDefault = field('postPone.isDefault', false);
export const getDetailedSnippetAutoDeferDataDefaultValue = field('postPone.defaultValue', null);
