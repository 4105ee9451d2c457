import { getStartOfWeek, getYearAndWeekNumbers } from '@/core/dates';
import { weekdayOf } from '@/core/dates/days';
import type { Task, TimeMap } from '@/core/documents';
import { NodeTimeMapOperation } from '@/core/vocabulary';
import { getDateText } from '@/model/recurrence/rule';
import { getTimeMaps } from '@/queries/taskPredicates';
import { getWeekTemplate, weekdays } from '@/services/timeMaps/weekTemplates';
import { compareIds } from './account';
import { CELL_COUNT, CELLS_OF_DAY, DAYS_OF_HORIZON, type Grid, type Hours } from './grid';

export interface TaskHours {
  readonly hours: Hours;
  /** Its time maps are to hold all at once, and never do. */
  readonly neverIntersect: boolean;
}

/** Answers with the hours of a task's time maps. Thousands of tasks share a few combinations. */
export function createHoursLookup(timeMaps: readonly TimeMap[], grid: Grid): (task: Task) => TaskHours {
  const byId = new Map(timeMaps.map((timeMap) => [timeMap.id, readHours(timeMap, grid)]));
  const standard = [...timeMaps].sort(compareIds).find(({ defaultTimeMap }) => defaultTimeMap);
  const fallback = (standard && byId.get(standard.id)) ?? new Uint8Array(CELL_COUNT).fill(1);
  const combinations = new Map<string, TaskHours>();

  function combine(ids: readonly string[], intersects: boolean): TaskHours {
    const [first = fallback, ...others] = ids.flatMap<Hours>((id) => byId.get(id) ?? []);
    const hours = others.reduce(
      (a, b) => a.map((isIn, cell) => Number(intersects ? isIn && b[cell] : isIn || b[cell])),
      first,
    );
    return { hours, neverIntersect: intersects && others.length > 0 && !hours.includes(1) };
  }

  return (task) => {
    const ids = getTimeMaps(task);
    const operation = task.zentConfig?.timeMapOperation || task.inheritedConfigs?.timeMapOperation;
    const intersects = operation === NodeTimeMapOperation.AND;
    const key = [intersects, ...ids].join('/');
    const combination = combinations.get(key) ?? combine(ids, intersects);
    combinations.set(key, combination);
    return combination;
  };
}

function readHours(timeMap: TimeMap, { firstDay }: Grid): Hours {
  const hours = new Uint8Array(CELL_COUNT);
  for (let index = 0; index < DAYS_OF_HORIZON; index += 1) {
    // The first days of January can belong to a week of the year before.
    const { yearNumber, weekNumber } = getYearAndWeekNumbers(getStartOfWeek(getDateText(firstDay + index)));
    const weekday = weekdays[weekdayOf(firstDay + index)];
    const pattern = weekday && getWeekTemplate(timeMap, yearNumber, weekNumber)[weekday];
    for (let cell = 0; pattern && cell < CELLS_OF_DAY; cell += 1) {
      const isIn = pattern[Math.floor((cell * pattern.length) / CELLS_OF_DAY)] !== '0';
      hours[index * CELLS_OF_DAY + cell] = Number(isIn);
    }
  }
  return hours;
}
