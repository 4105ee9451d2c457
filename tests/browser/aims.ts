import { expect } from 'vitest';
import type { Task } from '@/core/documents';
import type { SecondTab } from './seed';
import type { Control, Survey } from './survey';

/** What a press is for. Without a control it fell beside a popup. */
export interface Aim {
  readonly control?: Control;
  readonly isOnPage: boolean;
}

/** Whether a press only shows something. Any other may change whatever its popup is about. */
export const isHarmless = ({ control }: Aim) => !control || control.isRow;

/** Names the documents that have changed since, without those that the press was for. */
async function findStray(other: SecondTab, { control, isOnPage }: Aim, since: number): Promise<string[]> {
  const isBox = control?.isBox && isOnPage;
  if (control && !control.isRow && !isBox) return [];
  const tasks = new Map((await other.read('tasks')).map((task) => [task.id, task]));
  /** A control's name may be cut short, and that of a session goes on with its date. */
  const isNameOfControl = (name = '') =>
    name !== '' && Boolean(control?.name.startsWith(name) || name.startsWith(control?.name ?? ' '));
  const isNamed = (id: string) => isNameOfControl(tasks.get(id)?.name);
  /** A draft, which has no name, comes and goes with its popup. */
  const isMeant = ({ id, name, ancestors }: Pick<Task, 'id' | 'ancestors'> & { name?: string | null }) =>
    !name || (isBox && (isNameOfControl(name) || [id, ...(ancestors ?? [])].some(isNamed)));
  const belongings = [...(await other.read('plans')), ...(await other.read('events'))];
  return [...tasks.values(), ...belongings]
    .filter(({ updatedAt }) => Number(updatedAt) >= since)
    .filter((found) => !isMeant(('taskId' in found && tasks.get(found.taskId ?? '')) || found))
    .map(({ id }) => id);
}

/** Fails on a press that has changed something else than it was for, or moved a list that stood still. */
export async function checkAim(other: SecondTab, aim: Aim, before: Survey, after: Survey): Promise<void> {
  expect(await findStray(other, aim, before.time), 'changed by a press for something else').toEqual([]);
  if (isHarmless(aim)) expect(after.offset, 'the place of the list').toBe(before.offset);
}
