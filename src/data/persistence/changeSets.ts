import { collections } from '@/core/shared/collections';
import type { ChangeSet, UpdateObject } from '@/model/changes/changes';
import type { DocumentPath } from '@/platform/documents/types';

export type Kind = keyof ChangeSet;

/** In the order in which they are written. */
const collectionOfKind = {
  plans: collections.PLANS,
  tasks: collections.TASKS,
  events: collections.EVENTS,
  taskDetails: collections.TASK_DETAILS,
  tags: collections.TAGS,
  timeMaps: collections.TIME_MAPS,
  budgets: collections.BUDGETS,
  users: collections.USERS,
  filters: collections.ADVANCED_FILTERS,
} as const satisfies Record<Kind, string>;

export const kinds = Object.keys(collectionOfKind) as readonly Kind[];

export const getCollection = <K extends Kind>(kind: K) => collectionOfKind[kind];

export const getPath = (kind: Kind, id: string): DocumentPath => `${collectionOfKind[kind]}/${id}`;

export interface Change {
  readonly kind: Kind;
  readonly id: string;
  readonly path: DocumentPath;
  readonly update: UpdateObject;
}

/** All changes of a set, in the order in which they are written. */
export const listChanges = (changes: ChangeSet): readonly Change[] =>
  kinds.flatMap((kind) =>
    Object.entries<UpdateObject>(changes[kind] ?? {}).map(([id, update]) => ({
      kind,
      id,
      path: getPath(kind, id),
      update,
    })),
  );

export function toChangeSet(list: Iterable<Pick<Change, 'kind' | 'id' | 'update'>>): ChangeSet {
  const changes: { [K in Kind]?: Record<string, UpdateObject> } = {};
  for (const { kind, id, update } of list) {
    const ofKind = changes[kind] ?? {};
    ofKind[id] = update;
    changes[kind] = ofKind;
  }
  return changes;
}

/** Enough to find the fault, and short enough to be sent. */
export const shownNames = 20;

/** For the log: what users wrote stays out of it. */
export const describeChange = ({ id, update: { method, changes } }: Pick<Change, 'id' | 'update'>) => ({
  id,
  method,
  fields: Object.keys(changes).slice(0, shownNames),
});

export function describeChanges(changes: ChangeSet) {
  const described = kinds.map((kind) => {
    const ids = Object.keys(changes[kind] ?? {});
    return [kind, { count: ids.length, ids: ids.slice(0, shownNames) }] as const;
  });
  return Object.fromEntries(described.filter(([, { count }]) => count > 0));
}
