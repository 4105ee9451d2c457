import { type Collected, recordsOfDocuments } from '@/core/arrival/takeIn';
import type { Plan } from '@/core/documents';
import type { ById, PlansByTask, StoredRecord } from '@/core/store/state';
import type { QuerySnapshot } from '@/platform/documents/types';

/** Null, not an empty map, when the query found nothing: the listeners tell the two apart. */
export function dataByIdSnapshotWithId<Name extends keyof Collected>(
  collection: Name,
  snapshot: QuerySnapshot,
): ById<Collected[Name]> | null {
  const records = recordsOfDocuments(collection, snapshot.documents);
  return records.length > 0 ? orderToData(records) : null;
}

/**
 * A plain loop, as a list of entries costs 20,000 documents more than the map itself. Ids also come from links,
 * so the map has nothing under "constructor".
 */
export function orderToData<Document extends StoredRecord>(
  list: readonly Document[] | null | undefined,
): ById<Document> {
  const data: Record<string, Document> = Object.create(null);
  for (const document of list ?? []) data[document.id] = document;
  return data;
}

export const dataToOrder = <Document extends object>(
  data: ById<Document> | null | undefined,
): readonly (Document & StoredRecord)[] =>
  Object.entries(data ?? {}).map(([id, document]) => ({ id, ...document }));

/** Files the plans under their tasks. */
export function mapOrderedToNodeId(plans: readonly Plan[] | null | undefined): PlansByTask | undefined {
  if (!plans) return undefined;
  const byTask: Record<string, Record<string, Plan>> = {};
  for (const plan of plans) {
    if (!plan.taskId) continue;
    const ofTask = byTask[plan.taskId] ?? {};
    ofTask[plan.id] = plan;
    byTask[plan.taskId] = ofTask;
  }
  return byTask;
}
