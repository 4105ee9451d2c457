import { timestamp } from '@/platform/documents/timestamp';
import type {
  Condition,
  DocumentFields,
  DocumentPath,
  DocumentQuery,
  DocumentValue,
} from '@/platform/documents/types';

/** Random writes and queries for the comparison of the two databases. */

export interface Random {
  /** A whole number from 0 up to, but not including, `limit`. */
  below(limit: number): number;
  chance(probability: number): boolean;
  pick<const T>(items: readonly T[]): T;
}

/** The same numbers for the same seed (mulberry32). */
export function createRandom(seed: number): Random {
  let state = seed;
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const below = (limit: number) => Math.floor(next() * limit);
  return {
    below,
    chance: (probability) => next() < probability,
    pick(items) {
      const item = items[below(items.length)];
      if (item === undefined) throw new Error('There is nothing to pick from.');
      return item;
    },
  };
}

export type Operation =
  | { readonly type: 'set' | 'update'; readonly path: DocumentPath; readonly fields: DocumentFields }
  | { readonly type: 'delete'; readonly path: DocumentPath };

/** A document, or a query. */
export type Target = DocumentPath | DocumentQuery;

/** Every document is this user's own, because rights are the server's matter. */
export const userId = 'ada';

const collections = ['tasks', 'tasks', 'tasks/a/history'] as const;
const ids = ['a', 'b', 'B', '9', '10', 'é', 'ﬀ', '😀', 'a-b', 'a b'] as const;
const fieldNames = ['a', 'b', 'map', 'key-1', 'é'] as const;
const fieldPaths = [...fieldNames, 'map.x', 'map.y', 'map.x.z', 'a.x', 'map.a/b', 'a/b'] as const;
const commonValues = [1, 2, 'a', 'b', timestamp(0, 0)] as const;

/** Few of each kind, so that they often meet, and what sorts differently in different hands. */
const values: readonly DocumentValue[] = [
  ...[null, null, false, true],
  ...[0, -0, 1, 2, 10, -1.5, 1e14, 2 ** 53, Number.MAX_VALUE, Number.NaN, Number.POSITIVE_INFINITY],
  ...['', 'a', 'ab', 'B', 'é', 'e\u0301', 'ﬀ', '😀', '\u{10ffff}', '10', '9'],
  ...[timestamp(0, 0), timestamp(0, 1000), timestamp(-1, 999_000_000), timestamp(1_700_000_000, 5e8)],
  ...[[], [1], [1, 'a'], ['a'], [null], [{ x: 1 }]],
  ...[
    {},
    { x: 1 },
    { x: 1, y: null },
    { y: 'a' },
    { x: { z: 2 } },
    { 'a/b': 1, 'c.d': 2 },
    { $timestamp: [1, 2] },
  ],
];

export function randomOperations(random: Random, existing: Set<DocumentPath>): readonly Operation[] {
  return Array.from({ length: 1 + random.below(4) }, (): Operation => {
    const path = randomPath(random);
    // An update of a missing document is for the server to refuse.
    const type = existing.has(path) ? random.pick(['set', 'update', 'update', 'delete']) : 'set';
    if (type === 'delete') {
      existing.delete(path);
      return { type, path };
    }
    existing.add(path);
    return { type, path, fields: type === 'set' ? randomFields(random) : randomChanges(random) };
  });
}

function randomFields(random: Random): DocumentFields {
  const names = fieldNames.filter(() => random.chance(0.6));
  return { userId, ...Object.fromEntries(names.map((name) => [name, randomValue(random)])) };
}

function randomValue(random: Random): DocumentValue {
  return random.pick<DocumentValue>(random.chance(0.5) ? commonValues : values);
}

/** Without two paths of which one lies below the other: the cloud refuses those. */
function randomChanges(random: Random): DocumentFields {
  const changes: Record<string, DocumentValue> = {};
  for (let count = random.below(4); count >= 0; count--) {
    const path = random.pick(fieldPaths);
    const overlaps = Object.keys(changes).some(
      (other) => `${other}.`.startsWith(`${path}.`) || `${path}.`.startsWith(`${other}.`),
    );
    if (!overlaps) changes[path] = randomValue(random);
  }
  return changes;
}

export const ownTasks: DocumentQuery = { collection: 'tasks', where: [['userId', '==', userId]] };

export function randomTarget(random: Random): Target {
  if (random.chance(0.1)) return ownTasks;
  return random.chance(0.2) ? randomPath(random) : randomQuery(random);
}

function randomPath(random: Random): DocumentPath {
  return `${random.pick(collections)}/${random.pick(ids)}`;
}

function randomQuery(random: Random): DocumentQuery {
  const where: Condition[] = [['userId', '==', userId]];
  if (random.chance(0.2)) where.push([random.pick(fieldNames), '==', randomValue(random)]);
  if (random.chance(0.1)) where.push(['userId', 'in', [userId, 'nobody']]);
  const rangeField = random.pick(fieldPaths);
  if (random.chance(0.3)) where.push([rangeField, random.pick(['>', '>=']), randomValue(random)]);
  if (random.chance(0.3)) where.push([rangeField, random.pick(['<', '<=']), randomValue(random)]);
  return {
    collection: random.pick(collections),
    where,
    orderBy: random.chance(0.3)
      ? { field: random.pick(fieldPaths), descending: random.chance(0.5) }
      : undefined,
    limit: random.chance(0.3) ? 1 + random.below(4) : undefined,
  };
}
