import { isDeepEqual } from '@/core/utils';
import { isObject } from '@/core/utils/objects';
import type { DocumentPath } from '@/platform/documents/types';
import type { Sources } from './account';

/** In an update each key is the path of a field, its steps joined by dots. */
export type Write =
  | { readonly type: 'set' | 'update'; readonly path: DocumentPath; readonly fields: object }
  | { readonly type: 'delete'; readonly path: DocumentPath };

interface Stored {
  readonly id: string;
}

const readField = (document: object, key: string): unknown =>
  key
    .split('.')
    .reduce<unknown>((value, step) => (isObject(value) ? Reflect.get(value, step) : undefined), document);

/** Collects one write for each document, of only the fields that differ: every write redraws a row. */
export class Writes {
  private readonly byPath = new Map<DocumentPath, Write>();
  private readonly updatedAt: number;

  constructor(private readonly sources: Sources) {
    this.updatedAt = sources.now.toMillis();
  }

  get all(): readonly Write[] {
    return [...this.byPath.values()];
  }

  add(collection: string, fields: object): void {
    const { sources, updatedAt } = this;
    const path = `${collection}/${sources.newId()}`;
    this.byPath.set(path, { type: 'set', path, fields: { ...fields, createdAt: sources.now, updatedAt } });
  }

  update(collection: string, document: Stored, fields: object): void {
    const changes = Object.entries(fields).filter(
      ([key, value]) => !isDeepEqual(readField(document, key), value),
    );
    if (changes.length === 0) return;
    const path = `${collection}/${document.id}`;
    const earlier = this.byPath.get(path);
    this.byPath.set(path, {
      type: 'update',
      path,
      fields: {
        ...(earlier?.type === 'update' && earlier.fields),
        ...Object.fromEntries(changes),
        updatedAt: this.updatedAt,
      },
    });
  }

  delete(collection: string, { id }: Stored): void {
    const path = `${collection}/${id}`;
    this.byPath.set(path, { type: 'delete', path });
  }
}
