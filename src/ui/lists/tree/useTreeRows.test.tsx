// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { startCommandTab } from '@tests/support/commands';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { toTreeDataItem } from '@/queries/treeGrowth';
import { useTreeRows } from './useTreeRows';

test('a parent gets room for its chip when the plan that it inherits begins to repeat', async () => {
  const tab = await startCommandTab();
  const plan = { taskId: 'top', type: 'DYNAMIC', start: '2026-06-10' };
  await tab.put({ 'plans/p': plan });
  const item = toTreeDataItem({ id: 'mid', inheritedConfigs: { plans: ['p'] } }, [], {}, undefined);
  const tree = { rootId: 'top', items: { mid: { ...item, hasChildren: true } }, expanded: {}, maxIndent: 3 };
  const { result } = renderHook(() => useTreeRows({ ...tree, onReRoot() {} }).rows[0]?.height, {
    wrapper: ({ children }) => <Provider store={tab.store}>{children}</Provider>,
  });
  expect(result.current).toBe(54);

  const recurrencePattern = { rule: 'FREQ=DAILY;INTERVAL=1', optionType: 'DAILY' };
  await act(() => tab.put({ 'plans/p': { ...plan, recurrencePattern } }));
  expect(result.current).toBe(78);
});
