import type { StoredRecord } from '@/core/store/state';
import type { Change, Changes } from './index/changes';

/**
 * How the documents that count differ between two lists, whatever their order. Documents that didn't change are
 * the same object in both, so what the lists have in common at either end is passed over without a look inside.
 */
export function changesBetweenLists<Document extends StoredRecord>(
  former: readonly Document[],
  current: readonly Document[],
  counts: (document: Document) => boolean,
): Changes<Document> {
  const shorter = Math.min(former.length, current.length);
  let start = 0;
  while (start < shorter && former[start] === current[start]) start += 1;
  let end = 0;
  while (end < shorter - start && former.at(-1 - end) === current.at(-1 - end)) end += 1;

  const changes = new Map<string, Change<Document>>();
  for (const before of former.slice(start, former.length - end)) {
    if (counts(before)) changes.set(before.id, { before });
  }
  for (const after of current.slice(start, current.length - end)) {
    if (!counts(after)) continue;
    const before = changes.get(after.id)?.before;
    if (before === after) changes.delete(after.id);
    else changes.set(after.id, { before, after });
  }
  return changes;
}
