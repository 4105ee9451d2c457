import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { type Changes, mergeChanges } from '@/model/changes/changes';
import { _getInheritedPropertiesFromParent } from '@/model/tree/inheritance';
import { stateWith } from './state';

/** A task of a test's tree with its own fields. Without a parent it stands below the root. */
export type OwnFields = Omit<Task, 'id'>;

/** Works out from the root down what follows from a task's place in the tree, whatever the tasks hold of it. */
export function settle(tasks: readonly Task[]): Task[] {
  const childrenOf = new Map<string | null | undefined, Task[]>(tasks.map(({ id }) => [id, []]));
  for (const task of tasks) childrenOf.get(task.parent)?.push(task);

  const settled: Task[] = [];
  const settleBelow = (parent: Task, key: string) => {
    const passed = Object.entries(_getInheritedPropertiesFromParent(parent));
    for (const task of childrenOf.get(parent.id) ?? []) {
      const child: Task = {
        ...task,
        parentName: parent.name ?? null,
        ancestors: [...(parent.ancestors ?? []), parent.id],
        parentTreeOrder: key,
        isParent: !task.isInbox && childrenOf.get(task.id)?.some(({ inTrash }) => !inTrash),
        inheritedConfigs: Object.fromEntries(passed.filter(([, value]) => value !== null)),
      };
      settled.push(child);
      settleBelow(child, key + String(child.order).padStart(7, '0'));
    }
  };
  const top = tasks.find(({ isRoot }) => isRoot) ?? root;
  settled.push(top);
  settleBelow(top, '');
  return settled;
}

/** The tasks by id, without the difference between an inherited setting that is gone and one that never was. */
export const comparable = (tasks: readonly Task[]) =>
  Object.fromEntries(
    tasks.map(({ inheritedConfigs = {}, isParent = false, ...task }) => {
      const held = Object.entries(inheritedConfigs).filter(
        ([, value]) => value !== null && !isObjectEmpty(value),
      );
      return [task.id, { ...task, isParent, inheritedConfigs: Object.fromEntries(held) }];
    }),
  );

export const root: Task = { id: 'root', name: 'Outline', isRoot: true, ancestors: [], updatedAt: 1 };

/** Siblings stand in the order in which they are listed, unless they say otherwise. */
export const treeOf = (tasks: Readonly<Record<string, OwnFields>>): Task[] =>
  settle([
    root,
    ...Object.entries(tasks).map(([id, fields], index) => ({
      id,
      name: id,
      parent: 'root',
      order: 1_001_000 + 1000 * index,
      updatedAt: 1,
      ...fields,
    })),
  ]);

/** Delivered documents are frozen. */
export const stateOf = (tasks: readonly Task[]): RootState => stateWith({ tasks: tasks.map(freeze) });

function freeze<Value>(value: Value): Value {
  if (typeof value === 'object' && value !== null && !Object.isFrozen(value)) {
    Object.freeze(value);
    Object.values(value).forEach(freeze);
  }
  return value;
}

/** The tasks once the changes are written. */
export function write(tasks: readonly Task[], changes: Changes<Task>): Task[] {
  const known = new Set(tasks.map(({ id }) => id));
  return [
    ...tasks.map((task) => mergeChanges(task, changes[task.id]?.changes ?? {})),
    ...Object.values(changes).flatMap(({ original, changes: fields }) =>
      known.has(original.id) ? [] : mergeChanges<Task>(original, fields),
    ),
  ];
}
