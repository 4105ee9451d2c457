import type { StoredRecord } from '@/core/store/state';
import type { Change, IndexChanges } from './index/changes';

/**
 * How the documents that count differ between two lists, whatever their order. Documents that didn't change are
 * the same object in both, so what the lists have in common in the same order is passed over without a look inside.
 */
export function changesBetweenLists<Document extends StoredRecord>(
  former: readonly Document[],
  current: readonly Document[],
  counts: (document: Document) => boolean,
): IndexChanges<Document> {
  const shorter = Math.min(former.length, current.length);
  let start = 0;
  while (start < shorter && former[start] === current[start]) start += 1;
  let end = 0;
  while (end < shorter - start && former.at(-1 - end) === current.at(-1 - end)) end += 1;

  const left: Document[] = [];
  const came: Document[] = [];
  const [formerEnd, currentEnd] = [former.length - end, current.length - end];
  for (let i = start, j = start; i < formerEnd || j < currentEnd; ) {
    const before = i < formerEnd ? former[i] : undefined;
    const after = j < currentEnd ? current[j] : undefined;
    // Where the two part, the longer rest gives way, so that they meet again after an entry came or left.
    const surplus = before === after || before?.id === after?.id ? 0 : formerEnd - i - (currentEnd - j);
    if (surplus >= 0) {
      if (before && before !== after) left.push(before);
      i += 1;
    }
    if (surplus <= 0) {
      if (after && before !== after) came.push(after);
      j += 1;
    }
  }

  const changes = new Map<string, Change<Document>>();
  for (const before of left) if (counts(before)) changes.set(before.id, { before });
  for (const after of came) {
    if (!counts(after)) continue;
    const before = changes.get(after.id)?.before;
    if (before === after) changes.delete(after.id);
    else changes.set(after.id, { before, after });
  }
  return changes;
}
