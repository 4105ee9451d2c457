import { createTestStore } from '@tests/support/store';
import { expect, test } from 'vitest';
import { clearSelectedTask, clearSelectedTaskIncluding, selectTask } from './otherClients';

test('selected tasks go by their reason, or all whose reasons contain a text', () => {
  const { dispatch, getState } = createTestStore();
  const getReasons = () => getState().taskReducer.selectedTasks?.map((each) => each.taskSelectReason);
  for (const reason of ['MOVE', 'BOARD_1', 'JUMP', 'OLD_BOARD']) dispatch(selectTask(reason, { id: 'a' }));
  dispatch(clearSelectedTaskIncluding('BOARD'));
  expect(getReasons()).toEqual(['MOVE', 'JUMP']);
  dispatch(clearSelectedTask('MOVE'));
  expect(getReasons()).toEqual(['JUMP']);
});
