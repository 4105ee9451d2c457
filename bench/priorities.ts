import { moveTaskInPriorityList } from '@/priorities/ordering';
import { getTaskList } from '@/queries/tasks';
import { createAccount, noPast } from './account';
import { startApp } from './app';
import { compare, type Figure } from './measure';

const firstNumber = 2 * 10 ** 13 + 10 ** 12;

/** The numbers stand 1,000 apart in no order, but for two in the middle that leave no room between them. */
export async function measurePriorityMove(taskCount: number): Promise<readonly Figure[]> {
  const account = createAccount(taskCount);
  const count = account.tasks.length;
  const middle = count >> 1;
  const numbers = Array.from(
    { length: count },
    (_, place) => firstNumber + 1000 * place - (place === middle ? 999 : 0),
  );
  let seed = 1;
  const shuffled = numbers
    .map((priority) => {
      seed = (seed * 48_271) % 2_147_483_647;
      return { priority, seed };
    })
    .sort((a, b) => a.seed - b.seed)
    .map(({ priority }) => priority);
  const app = await startApp({
    ...account,
    past: noPast,
    tasks: account.tasks.map(({ id, data }, place) => {
      const priority = shuffled[place] ?? 0;
      return { id, data: { ...data, priority, zentConfig: { priority } } };
    }),
  });
  app.deliverAll();
  const sorted = [...getTaskList(app.store.getState())].sort((a, b) => (a.priority ?? 0) - (b.priority ?? 0));
  const list = [...sorted.slice(0, middle), ...sorted.slice(-1), ...sorted.slice(middle, -1)];
  let round = 0;
  return [
    await compare('a task moved between two priorities without room', 3, {
      // Each command finds another version of the tasks, which nobody has sorted yet.
      prepare() {
        round += 1;
        app.changeTask(count - 1, `changed ${round}`)();
      },
      work() {
        const { tasks = {} } = moveTaskInPriorityList(app.store.getState(), app.documents, middle, list);
        if (Object.keys(tasks).length < 2) throw new Error('No room was made.');
      },
      yardstick: () => [...shuffled].sort((a, b) => a - b),
    }),
  ];
}
