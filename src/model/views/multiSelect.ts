import type { Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getUser } from '@/core/selectors';
import type { ListRow, RootState } from '@/core/store/state';
import type { DetailSnippetProps, RemainingTime } from '@/core/store/viewModels';
import { isDeepEqual } from '@/core/utils';
import { getRemainingTime } from '@/model/plans/durations';
import { getAutoPostPoneFlagsForDetailSnippet } from '@/model/tree/settingValues';
import { getTaskPropsForDetailSnippet } from './taskDetail';

/** What several selected tasks have in common. A selected row is a task, or it names the task that it shows. */
type SelectedRow = Task | ListRow;

const getTask = (
  row: SelectedRow,
): Pick<Task, 'zentConfig' | 'inheritedConfigs'> & { readonly id?: string } =>
  ('task' in row && row.task) || row;

/** The first of the plans that all of them have. No value where their plans differ, also in their order. */
export function getPlanInMultiSelect(rows: readonly SelectedRow[] = noItems): string | undefined {
  const [plans = noItems, ...others] = rows.map((row) => getTask(row).zentConfig?.plans ?? noItems);
  return others.every((other) => isDeepEqual(other, plans)) ? plans[0] : undefined;
}

type PostPone = ReturnType<typeof getAutoPostPoneFlagsForDetailSnippet>;

/** How all of them are put off. Where they differ, it is as the user prefers. */
export function getValueOfAutoDeferInMultiSelect(
  rows: readonly SelectedRow[] = noItems,
  state: RootState,
): PostPone | undefined {
  const user = getUser(state);
  const [first, ...others] = rows.map((row) => getAutoPostPoneFlagsForDetailSnippet(getTask(row), user));
  const isCommon = others.every((other) => isDeepEqual(other, first));
  return isCommon ? first : getAutoPostPoneFlagsForDetailSnippet({}, user);
}

/** The detail of all selected tasks together. Null stands for a setting in which they differ. */
export interface MultiSelectDetail extends Omit<DetailSnippetProps, 'id' | 'autoDeferData' | 'completed'> {
  /** What is to be done for each task, plans aside. */
  readonly multiSelectDuration: RemainingTime | null;
}

/** The other settings are those of the first task. */
const comparedSettings = [
  'budgetZoneId',
  'dueDate',
  'duration',
  'inheritance',
  'mbl',
  'noBuffer',
  'postPone',
  'timeBlocked',
  'priorityLevel',
  'plans',
  'tagIds',
  'timeMapIds',
  'timeMapOperation',
  'multiSelectDuration',
] as const satisfies readonly (keyof MultiSelectDetail)[];

/** No value without a selected task. */
export function getDetailSnippetDataInMultiSelect(
  rows: readonly SelectedRow[] = noItems,
  state: RootState,
): MultiSelectDetail | undefined {
  const ids = rows.flatMap((row) => getTask(row).id || []);
  const [first, ...others] = ids.map((id): MultiSelectDetail => {
    const detail = getTaskPropsForDetailSnippet(id, state, null, null, true);
    const { id: _id, autoDeferData, completed, ...shown } = detail;
    return { ...shown, multiSelectDuration: getRemainingTime(id, null, state) };
  });
  if (!first) return undefined;
  const differing = comparedSettings.filter((key) =>
    others.some((other) => !isDeepEqual(other[key], first[key])),
  );
  return { ...first, ...Object.fromEntries(differing.map((key) => [key, null])) };
}
