import type { Plan } from '@/core/documents';
import type { ById, PlansByTask, StoredRecord } from '@/core/store/state';
import type { QuerySnapshot, StoredDocument } from '@/platform/documents/types';

/** An unchanged document keeps its record from one snapshot to the next: cheap redraws rest on that. */
const records = new WeakMap<StoredDocument, StoredRecord>();

/**
 * A stored document as the store holds it: its id, then its fields. The fields of a collection are taken for
 * what this service writes there.
 */
export function recordOfDocument<Document extends StoredRecord = StoredRecord>(
  document: StoredDocument,
): Document {
  const record = records.get(document) ?? { id: document.id, ...document.data };
  records.set(document, record);
  return record as Document;
}

/** Null, not an empty map, when the query found nothing: the listeners tell the two apart. */
export function dataByIdSnapshotWithId<Document extends StoredRecord = StoredRecord>(
  snapshot: QuerySnapshot,
): ById<Document> | null {
  return snapshot.documents.length > 0
    ? orderToData(snapshot.documents.map((document) => recordOfDocument<Document>(document)))
    : null;
}

/** A plain loop, as a list of entries costs 20,000 documents more than the map itself. */
export function orderToData<Document extends StoredRecord>(
  list: readonly Document[] | null | undefined,
): ById<Document> {
  const data: Record<string, Document> = {};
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
