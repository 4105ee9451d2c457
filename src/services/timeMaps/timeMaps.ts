import { getInitialColorObj } from '@/core/colors';
import type { TimeMap } from '@/core/documents';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import type { Timestamp } from '@/platform/documents/types';
import { convertTemplateToSmallGranularity, type TimeMapEdit, updateTimeMapProps } from './weekTemplates';

/** What an editor starts a new time map from. Its hours follow with the first edit. */
export const getEmptyTimeMap = (id: string, name = 'Untitled') => ({
  id,
  userId: null,
  createdAt: null,
  name,
  color: getInitialColorObj(),
  ignoreHolidays: false,
  defaultTimeMap: false,
  isNew: true,
});

export const createNewDocForTimeMap = (createdAt: Timestamp, userId: string, id: string): TimeMap => ({
  id,
  createdAt,
  userId,
});

/** Takes the flag from whichever time map is the default one: only one may be. */
export const getDefaultTimeMapAndRemoveDefaultFlag = (timeMaps: readonly TimeMap[]): Changes<TimeMap> =>
  Object.fromEntries(
    timeMaps
      .filter(({ defaultTimeMap }) => defaultTimeMap)
      .map((timeMap) => [
        timeMap.id,
        createUpdateObject<TimeMap>(timeMap, { defaultTimeMap: false }, 'UPDATE'),
      ]),
  );

interface TimeMapChanges {
  readonly updateTimeMap: Changes<TimeMap>;
  readonly error?: string;
}

/** The edit's days are in the editor's form. A new time map's hours hold from this week on. */
export function addOrUpdateTimeMap(
  userId: string,
  createdAt: Timestamp,
  timeMaps: readonly TimeMap[],
  id: string,
  { interval = 1, ...given }: TimeMapEdit,
  isNew: boolean,
): TimeMapChanges {
  const edit = { ...given, interval };
  const { template: days, error } = convertTemplateToSmallGranularity(edit.days);
  if (error || !edit.startYear || !edit.startWeek || !edit.interval || !edit.name) {
    return { updateTimeMap: {}, error: ServiceMessages.errorTimeMapNameOrStart };
  }
  const stored = isNew ? undefined : timeMaps.find((timeMap) => timeMap.id === id);
  if (!isNew && !stored) return { updateTimeMap: {} };
  if (stored?.defaultTimeMap && edit.defaultTimeMap === false) {
    return { updateTimeMap: {}, error: ServiceMessages.errorTimeMapSetDefaultMoreThanOne };
  }
  const changes = stored
    ? updateTimeMapProps(stored, { ...edit, days })
    : updateTimeMapProps(createNewDocForTimeMap(createdAt, userId, id), {
        ...edit,
        days,
        scope: 'ALL_WEEKS',
      });
  return {
    updateTimeMap: {
      ...(edit.defaultTimeMap && !stored?.defaultTimeMap && getDefaultTimeMapAndRemoveDefaultFlag(timeMaps)),
      [id]: createUpdateObject<TimeMap>({ id }, changes, stored ? 'UPDATE' : 'ADD'),
    },
  };
}

/** A copy is never the default time map. */
export function duplicateTimeMap(timeMap: TimeMap, createdAt: Timestamp, id: string): Changes<TimeMap> {
  const name = `Copy Of ${timeMap.name ?? ''}`;
  const copy: TimeMap = { ...timeMap, id, createdAt, name, defaultTimeMap: false };
  return { [id]: createUpdateObject<TimeMap>({ id }, copy, 'ADD') };
}
