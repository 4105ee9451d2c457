// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { startTestTab } from '@tests/support/tab';
import type { ReactNode } from 'react';
import { Provider, useSelector } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { getInboxNodeId, getPopUpArgs } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { setPlan } from '@/operations/plans';
import { updateTaskPriority } from '@/operations/priorities';
import { addTasks } from '@/operations/tasks';
import { getAllDirectPlans } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { usePlanPopUpContent } from './usePlanPopUpContent';

type Editor = ReturnType<typeof usePlanPopUpContent>;

const setDay = (taskId: string, day: string) => setPlan(taskId, null, 'HAS_DATED_PLAN', day, day);
const setHigh = (taskId: string) => updateTaskPriority(taskId, 1);
const chooseDay = ({ endDateOnChange }: Editor) => endDateOnChange('2099-03-12');

test.each([
  {
    name: 'the plan that came with a priority',
    meanwhile: [setHigh],
    choose: chooseDay,
    days: ['2099-03-12'],
  },
  {
    name: 'the same, though the priority changed again',
    meanwhile: [setHigh, (id: string) => updateTaskPriority(id, 3)],
    choose: chooseDay,
    days: ['2099-03-12'],
  },
  {
    name: 'no plan that the task had before',
    before: '2099-03-10',
    meanwhile: [setHigh],
    choose: chooseDay,
    days: ['2099-03-10', '2099-03-12'],
  },
  {
    name: 'no plan of another device',
    meanwhile: [(id: string) => setDay(id, '2099-03-11')],
    choose: chooseDay,
    days: ['2099-03-11', '2099-03-12'],
  },
  {
    name: 'the plan that came with a priority, also for a repetition',
    meanwhile: [setHigh],
    choose: (editor: Editor) => editor.setRepeatOnClick(),
    days: [null],
    isRepeating: true,
  },
])(
  'a new plan takes the place of $name',
  async ({ before, meanwhile, choose, days, isRepeating = false }) => {
    const { store, reports } = await startTestTab();
    const state = () => store.getState();
    const [taskId = ''] = store.dispatch(
      addTasks([{ name: 'Paint' }], find(getInboxNodeId(state()), state())),
    );
    const getPlans = () => getAllDirectPlans(taskId, state());
    await vi.waitFor(() => expect(find(taskId, state())).toBeTruthy());
    if (before) store.dispatch(setDay(taskId, before));
    await vi.waitFor(() => expect(getPlans()).toHaveLength(before ? 1 : 0));

    const { result } = renderHook(
      () => {
        const task = useSelector((current: RootState) => find(taskId, current));
        return usePlanPopUpContent({ taskId, task, plan: undefined, onClose: () => {} });
      },
      { wrapper: ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider> },
    );
    for (const change of meanwhile) {
      act(() => void store.dispatch(change(taskId)));
      await act(() => new Promise<void>((resolve) => setTimeout(resolve)));
    }
    act(() => choose(result.current));
    await vi.waitFor(() =>
      expect(
        getPlans()
          .map(({ end }) => end ?? null)
          .sort(),
      ).toEqual(days),
    );
    const wizard = getPopUpArgs(state()).RECURRING;
    expect(wizard?.planId ?? undefined).toBe(isRepeating ? getPlans()[0]?.id : undefined);
    expect(reports).toEqual([]);
  },
);
