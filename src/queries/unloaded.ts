import { type Collected, recordsOfDocuments } from '@/core/arrival/takeIn';
import type { CalendarEvent, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { isConfirmed } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import { type Condition, type Documents, MAX_LISTED_VALUES } from '@/platform/documents/types';
import { indexOf } from './index/sharedIndex';
import { withChanges } from './index/workingState';
import { findPlan } from './plans';
import { getDirectPlanIds } from './settings';

/** Reads the user's documents whose field holds one of the ids, loaded or not. */
export async function readRelated<Name extends 'tasks' | 'events'>(
  { firebase }: RootState,
  documents: Documents,
  collection: Name,
  field: keyof Collected[Name] & string,
  ids: readonly string[],
  ...conditions: readonly Condition[]
): Promise<readonly Collected[Name][]> {
  const groups: string[][] = [];
  for (let start = 0; start < ids.length; start += MAX_LISTED_VALUES) {
    groups.push(ids.slice(start, start + MAX_LISTED_VALUES));
  }
  const results = await Promise.all(
    groups.map((group) =>
      documents.readQuery({
        collection,
        where: [['userId', '==', firebase.auth.uid ?? ''], ...conditions, [field, 'in', group]],
      }),
    ),
  );
  return results.flatMap((result) => recordsOfDocuments(collection, result.documents));
}

/** The ids of the tasks' own plans that may lie on the server, and are not here. */
export const listMissingPlans = (state: RootState, tasks: readonly Task[]): readonly string[] =>
  isConfirmed(state, collections.PLANS)
    ? noItems
    : tasks.flatMap((task) => getDirectPlanIds(task).filter((id) => !findPlan(id, state)));

/** Those of them that are gone. The others have come into the store by then. Null while the server can't be asked. */
export async function findGonePlans(
  documents: Documents,
  ids: readonly string[],
): Promise<readonly string[] | null> {
  if (ids.length === 0) return ids;
  try {
    const found = await Promise.all(ids.map((id) => documents.readDocument(`${collections.PLANS}/${id}`)));
    // The listeners are told in tasks of their own.
    await new Promise((resolve) => setTimeout(resolve));
    return found.flatMap(({ id, data }) => (data ? [] : id));
  } catch {
    return null;
  }
}

/** Of work that was done long ago, the blocks are not in the store. */
export const readBlocks = (
  state: RootState,
  documents: Documents,
  taskIds: readonly string[],
): Promise<readonly CalendarEvent[]> => readRelated(state, documents, collections.EVENTS, 'taskId', taskIds);

/** The state as if it held these blocks too. */
export function withBlocks(state: RootState, blocks: readonly CalendarEvent[]): RootState {
  const missing = blocks.filter(({ id }) => !indexOf(state).events.get(id));
  if (missing.length === 0) return state;
  const added = missing.map((block) => [block.id, { original: block, changes: {}, method: 'ADD' }] as const);
  return withChanges(state, { events: Object.fromEntries(added) });
}
