import type { Task } from '@/core/documents';

/** The two records of a task of which `changes` may hold only a part. */
type Settings = Pick<Task, 'zentConfig' | 'inheritedConfigs'>;

/** The document as it is after the write. With spreads it takes several times as long, which bulk commands feel. */
export function mergeChanges<Document extends object>(
  document: Document & Settings,
  changes: Partial<Document> & Settings,
): Document {
  const { zentConfig, inheritedConfigs } = changes;
  return Object.assign(
    {},
    document,
    changes,
    zentConfig && { zentConfig: Object.assign({}, document.zentConfig, zentConfig) },
    inheritedConfigs && { inheritedConfigs: Object.assign({}, document.inheritedConfigs, inheritedConfigs) },
  );
}
