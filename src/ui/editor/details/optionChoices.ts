/*
 * Turns the detail of a task into the settings under "More options", each with the text for its
 * chip and a list of choices. A choice pairs its label with the operation that writes it, so the
 * caller needs no knowledge of the single settings. Small helpers word the defaults and switches
 * alike for chip and list.
 */
import { getFormattedDuration } from '@/core/dates';
import { getShareCodeValuesSlotLength } from '@/core/shared/accessors';
import type { Operation } from '@/core/store/operation';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { PostponeType } from '@/core/vocabulary';
import { PostponeUIText } from '@/model/plans/postpone';
import { updateTaskAutoPostpone, updateTaskBuffer, updateTaskMbl } from '@/operations/tasks';

type Choice = readonly [text: string, operation: Operation<unknown>];

/** A setting of "More options": what its chip says, and what can be chosen. The first choice is the default. */
export interface SettingChoices {
  readonly prefix: string;
  readonly text: string | undefined;
  readonly isInherited: boolean;
  readonly choices: readonly Choice[];
}

/**
 * In minutes, like the slot length it is divided by.
 */
const LONGEST_BLOCK = 360;
const { ENABLE, DISABLE, ENABLE_MISSED_PLAN, ENABLE_UNSCHEDULE_BAND_WIDTH } = PostponeType;

/**
 * A default without a text still gives "Default ()". With the switch text for true it reads
 * "Default (Enabled)".
 */
const asDefault = (text: string | undefined) => `Default (${text?.trim() ?? ''})`;
const getSwitchText = (isOn: boolean | null | undefined) => (isOn ? 'Enabled' : 'Disabled');

export function getMblOptions(): readonly number[] {
  // A slot of 0 or none falls back to 15, which also avoids dividing by zero. With 15 the list has
  // 360 / 15 = 24 entries, from 15 to 360; with 25 it has 14 and ends at 350.
  const slot = getShareCodeValuesSlotLength() || 15;
  return Array.from({ length: Math.floor(LONGEST_BLOCK / slot) }, (_, index) => slot * (index + 1));
}

export function getSettingChoices(
  taskId: string,
  { mbl, postPone, noBuffer }: DetailSnippetProps,
): SettingChoices[] {
  const settings: SettingChoices[] = [];
  // Without this part of the detail the setting is left out entirely, and the same goes for auto
  // defer. Buffer is always listed.
  if (mbl) {
    const byDefault = asDefault(getFormattedDuration(mbl.defaultValue));
    settings.push({
      prefix: 'MBL:',
      text: mbl.isDefault ? byDefault : getFormattedDuration(mbl.value),
      isInherited: mbl.inherited,
      choices: [
        [byDefault, updateTaskMbl(taskId, mbl.defaultValue, true)],
        ...getMblOptions().map(
          (minutes): Choice => [getFormattedDuration(minutes) ?? '', updateTaskMbl(taskId, minutes)],
        ),
      ],
    });
  }
  if (postPone) {
    const byDefault = asDefault(getSwitchText(postPone.defaultValue));
    settings.push({
      prefix: 'Auto defer:',
      text: postPone.isDefault ? byDefault : PostponeUIText[postPone.value],
      isInherited: postPone.inherited,
      choices: [
        [byDefault, updateTaskAutoPostpone(taskId, null)],
        ...[ENABLE, DISABLE, ENABLE_MISSED_PLAN, ENABLE_UNSCHEDULE_BAND_WIDTH].map(
          (mode): Choice => [PostponeUIText[mode], updateTaskAutoPostpone(taskId, mode)],
        ),
      ],
    });
  }
  // The stored flag says that there is no buffer.
  const byDefault = asDefault(getSwitchText(!noBuffer?.defaultValue));
  // Each value is turned round: a stored true reads "Disabled", and choosing "Enabled" writes
  // false. Null goes back to the default. With no detail at all the chip reads "Default (Enabled)"
  // and counts as inherited.
  settings.push({
    prefix: 'Buffer:',
    text: !noBuffer || noBuffer.isDefault ? byDefault : getSwitchText(!noBuffer.value),
    isInherited: noBuffer?.inherited ?? true,
    choices: [
      [byDefault, updateTaskBuffer(taskId, null)],
      [getSwitchText(true), updateTaskBuffer(taskId, false)],
      [getSwitchText(false), updateTaskBuffer(taskId, true)],
    ],
  });
  return settings;
}
