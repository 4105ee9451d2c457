// @vitest-environment jsdom
import { act, fireEvent, screen } from '@testing-library/react';
import { daily } from '@tests/support/plans';
import { renderQuickAdd } from '@tests/support/quickAdd';
import { startTestTab, type TestTab } from '@tests/support/tab';
import { beforeAll, expect, test, vi } from 'vitest';
import { closePopUp, openPopUp } from '@/core/popups/operations';
import { getPopUpArgs } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { deletePlan, dueDateOnChange, setPlan, updateDuration } from '@/operations/plans';
import { removePriority, updateTaskPriority } from '@/operations/priorities';
import { createTag } from '@/operations/tags';
import { unAssignTagFromTask, updateAssigneeTags } from '@/operations/tasks';
import { getAllDirectPlans } from '@/queries/plans';
import { getPriorityLevelOfItemWithInheritance } from '@/queries/priorities/items';
import { find } from '@/queries/tasks';

// Each test adds dozens of tasks.
vi.setConfig({ testTimeout: 60_000 });

interface Saved {
  readonly plan?: string;
  readonly dueDate?: string;
  readonly minutes?: number;
  readonly level?: number;
  readonly tag?: string;
}

interface SavedTask extends Saved {
  readonly name: string | undefined;
}

interface Setting {
  readonly kind: keyof Saved;
  /** One to begin with, and one to change to. */
  readonly values: readonly [string, string];
  readonly sets: (value: string) => Saved;
  /** What comes along where the task has none. */
  readonly brings?: (value: string) => Saved;
  readonly type?: (value: string) => string;
  readonly choose: (taskId: string, planId: string | null, value: string) => Operation<unknown>;
  readonly takeBack: (taskId: string, planId: string | null) => Operation<unknown>;
}

const days = ['2099-03-10', '2099-03-12'] as const;
const deletePlanOf = (id: string, planId: string | null) => deletePlan(planId, id);
const settings = {
  day: {
    kind: 'plan',
    values: days,
    sets: (day) => ({ plan: `${day} ${day}` }),
    type: (day) => day,
    choose: (id, planId, day) => setPlan(id, planId, 'HAS_DATED_PLAN', day, day),
    takeBack: deletePlanOf,
  },
  flexible: {
    kind: 'plan',
    values: ['', ''],
    sets: () => ({ plan: 'any time' }),
    type: () => 'flexible',
    choose: (id, planId) => setPlan(id, planId, 'HAS_SOMEDAY_PLAN'),
    takeBack: deletePlanOf,
  },
  appointment: {
    kind: 'plan',
    values: days,
    sets: (day) => ({ plan: `${day}T15:00:00` }),
    brings: () => ({ minutes: 30 }),
    type: (day) => `${day} 3pm`,
    choose: (id, planId, day) => setPlan(id, planId, 'HAS_FIXED_PLAN', `${day}T15:00:00`, `${day}T15:00:00`),
    takeBack: deletePlanOf,
  },
  repetition: {
    kind: 'plan',
    values: ['', ''],
    sets: () => ({ plan: 'daily' }),
    choose: (id, planId) => setPlan(id, planId, 'HAS_RECURRING_PLAN', null, null, daily),
    takeBack: deletePlanOf,
  },
  'due date': {
    kind: 'dueDate',
    values: ['2099-03-20', '2099-03-25'],
    sets: (dueDate) => ({ dueDate }),
    brings: (day) => ({ plan: `until ${day}` }),
    type: (day) => `due ${day}`,
    choose: (id, _planId, day) => dueDateOnChange(id, day),
    takeBack: (id) => deletePlan(null, id, true),
  },
  duration: {
    kind: 'minutes',
    values: ['45', '90'],
    sets: (minutes) => ({ minutes: Number(minutes) }),
    type: (minutes) => `${minutes}m`,
    choose: (id, _planId, minutes) => updateDuration(id, null, Number(minutes)),
    takeBack: (id) => updateDuration(id, null, null),
  },
  priority: {
    kind: 'level',
    values: ['1', '3'],
    sets: (level) => ({ level: Number(level) }),
    brings: () => ({ plan: 'any time' }),
    choose: (id, _planId, level) => updateTaskPriority(id, Number(level)),
    takeBack: (id) => (dispatch, getState) => dispatch(removePriority(find(id, getState()) ?? { id })),
  },
  'a tag with settings': {
    kind: 'tag',
    values: ['quick', 'quick'],
    sets: (tag) => ({ tag, plan: 'any time', minutes: 15, level: 3 }),
    choose: (id, _planId, tag) => updateAssigneeTags(id, [{ id: tag }]),
    takeBack: (id) => unAssignTagFromTask('quick', id),
  },
} as const satisfies Readonly<Record<string, Setting>>;
const all: readonly (readonly [string, Setting])[] = Object.entries(settings);

let tab: TestTab;
beforeAll(async () => {
  tab = await startTestTab();
  renderQuickAdd(tab);
  tab.store.dispatch(
    createTag({ id: 'quick', name: 'Quick', plan: 'FLEXIBLE', duration: 15, priorityLevel: 3 }),
  );
  await until(() => expect(tab.store.getState().firestore.data.tags?.quick).toBeTruthy());
});

const state = () => tab.store.getState();
const until = (check: () => void) => vi.waitFor(check, { interval: 5 });
const untilDelivered = () => act(() => new Promise<void>((resolve) => setTimeout(resolve)));
const type = (value: string) => fireEvent.change(screen.getByLabelText('Task name'), { target: { value } });

function read(taskId: string): SavedTask {
  const task = find(taskId, state());
  const plans = getAllDirectPlans(taskId, state()).map(({ type, start, end, recurrencePattern }) => {
    if (recurrencePattern?.rule) return 'daily';
    if (type === 'FIXED') return start;
    return start ? `${start} ${end}` : end ? `until ${end}` : 'any time';
  });
  return {
    name: task?.name ?? undefined,
    plan: plans.join(' and ') || undefined,
    dueDate: task?.zentConfig?.dueDate ?? undefined,
    minutes: task?.duration?.remainingTime ?? undefined,
    level: getPriorityLevelOfItemWithInheritance(task)?.level,
    tag: task?.tagIds?.join(),
  };
}

interface Step {
  readonly way: 'typed' | 'chosen' | 'taken back';
  readonly setting: Setting;
  readonly value: string;
}

async function take(taskId: string, { way, setting, value }: Step) {
  if (way === 'typed') {
    type(`Call ${setting.type?.(value)}`);
    return;
  }
  const planId = getAllDirectPlans(taskId, state())[0]?.id ?? null;
  const operation =
    way === 'chosen' ? setting.choose(taskId, planId, value) : setting.takeBack(taskId, planId);
  act(() => void tab.store.dispatch(operation));
  await untilDelivered();
}

/** Adds a task in quick add, and hands it to the details sheet with all that the send button would save. */
async function save(steps: readonly Step[]): Promise<SavedTask> {
  act(() => tab.store.dispatch(openPopUp('QUICK_ADD_TASK', {})));
  const taskId = getPopUpArgs(state()).QUICK_ADD_TASK?.taskId ?? '';
  await until(() => expect(find(taskId, state())).toBeTruthy());
  type('Call');
  for (const step of steps) await take(taskId, step);
  fireEvent.click(screen.getByLabelText('More details'));
  await until(() => expect(screen.queryByLabelText('Task name')).toBeNull());
  await untilDelivered();
  const saved = read(taskId);
  act(() => tab.store.dispatch(closePopUp('ADD_EDIT_TASK_DETAILS')));
  return saved;
}

/** Later ones win, and what is typed is laid over the draft in the end. */
function foresee(steps: readonly Step[]): SavedTask {
  let saved: Saved = { level: 2 };
  let name = 'Call';
  const add = ({ setting, value }: Step) => {
    const { kind, sets, brings } = setting;
    // The plan that came with a due date goes along with it, and no tag ends a repetition.
    const { plan, ...others } = saved;
    if (kind === 'dueDate' && plan === `until ${saved.dueDate}`) saved = others;
    saved = { ...brings?.(value), ...saved, ...sets(value) };
    if (kind === 'tag' && plan === 'daily') saved = { ...saved, plan };
  };
  for (const step of steps) if (step.way === 'chosen') add(step);
  steps.forEach((step, index) => {
    if (step.way !== 'typed') return;
    const { kind, type: write } = step.setting;
    const isReplaced = steps
      .slice(index)
      .some(({ way, setting }) => way === 'chosen' && setting.kind === kind);
    // No date can be added to a repeating plan.
    if (isReplaced || (kind === 'plan' && saved.plan === 'daily')) name = `Call ${write?.(step.value)}`;
    else add(step);
  });
  return { name, ...saved };
}

const pairsOfWays = [
  ['typed', 'chosen'],
  ['chosen', 'typed'],
  ['chosen', 'chosen'],
] as const;

test.each(all)('%s, before each other setting: what is saved is what both say', async (_name, first) => {
  const saved: Record<string, SavedTask> = {};
  const foreseen: Record<string, SavedTask> = {};
  for (const [name, second] of all) {
    for (const [way, nextWay] of pairsOfWays) {
      const steps = [
        { way, setting: first, value: first.values[0] },
        { way: nextWay, setting: second, value: second.values[1] },
      ];
      if (steps.some((step) => step.way === 'typed' && !step.setting.type)) continue;
      const row = `${way}, then ${name} ${nextWay}`;
      saved[row] = await save(steps);
      foreseen[row] = foresee(steps);
    }
  }
  expect(saved).toEqual(foreseen);
});

test.each(all.filter(([, setting]) => setting.type))(
  '%s, typed, is saved whatever was chosen and taken back',
  async (_name, setting) => {
    const [value, other] = setting.values;
    for (const [name, chosen] of all) {
      const steps = [
        { way: 'typed', setting, value },
        { way: 'chosen', setting: chosen, value: chosen === setting ? other : chosen.values[0] },
        { way: 'taken back', setting: chosen, value },
      ] as const;
      expect(await save(steps), name).toMatchObject({ name: 'Call', ...setting.sets(value) });
    }
  },
);
