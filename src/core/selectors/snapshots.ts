import type { Plan } from '@/core/documents';
import type { ById, PlansByTask, StoredRecord } from '@/core/store/state';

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
