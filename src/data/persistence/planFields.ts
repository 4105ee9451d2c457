import type { Plan } from '@/core/documents';
import { FirestoreOperation, type UpdateObject } from '@/model/changes/changes';
import { type Fields, toLocalTime, withInvalidOutcome } from './fields';

export function getPlanFields({ method, original, changes }: UpdateObject<Plan>): Fields {
  const isNew = method === FirestoreOperation.ADD;
  const { start, end } = isNew ? { ...original, ...changes } : changes;
  const { schedulingOutcome, ...others } = changes;
  return {
    ...(isNew ? changes : { ...others, ...withInvalidOutcome(schedulingOutcome) }),
    ...(start && { start: toLocalTime(start) }),
    ...(end && { end: toLocalTime(end) }),
  };
}
