import { stateWith } from '@tests/support/state';
import { expect, test, vi } from 'vitest';
import * as taskDetail from '@/model/views/taskDetail';
import { createDetailReader } from './useTaskDetail';

test("a task's details are worked out once for each delivery, and stay when the task is deleted", () => {
  const workOut = vi.spyOn(taskDetail, 'getTaskPropsForDetailSnippet');
  const state = stateWith({ tasks: [{ id: 'a', tagIds: ['home'] }] });
  const read = createDetailReader('a');
  const detail = read(state);
  expect(detail).toMatchObject({ id: 'a', tagIds: ['home'] });

  read({ ...state, applicationReducer: { ...state.applicationReducer } });
  expect(workOut).toHaveBeenCalledTimes(1);
  expect(read(stateWith({ tasks: [{ id: 'a', tagIds: ['home'] }, { id: 'b' }] }))).toBe(detail);
  expect(workOut).toHaveBeenCalledTimes(2);
  expect(read(stateWith({ tasks: [] }))).toBe(detail);
});
