import { databaseError } from './errors';
import { fieldSteps, withField } from './fieldPaths';
import { locate } from './paths';
import { type DocumentBatch, type DocumentFields, type DocumentPath, MAX_BATCH_SIZE } from './types';
import { copyFields } from './values';

/** One checked operation of a batch. */
export type Write =
  /** In an update each key of `fields` is the path of a field, its steps joined by dots. */
  | { readonly type: 'set' | 'update'; readonly path: DocumentPath; readonly fields: DocumentFields }
  | { readonly type: 'delete'; readonly path: DocumentPath };

/** A write as its caller hands it in. */
export type UncheckedWrite =
  | { readonly type: 'set' | 'update'; readonly path: DocumentPath; readonly fields: object }
  | { readonly type: 'delete'; readonly path: DocumentPath };

/** With a copy of its fields. Fails for what the database cannot store. */
export function checkWrite(write: UncheckedWrite): Write {
  const { type, path } = write;
  locate(path);
  if (type === 'delete') return write;
  return { type, path, fields: (type === 'set' ? copyFields : copyChanges)(write.fields, path) };
}

/**
 * Collects checked writes. A bad argument fails in the call that brings it, before anything is sent; `check`
 * throws for what only this database refuses.
 */
export function createBatch(
  commit: (writes: readonly Write[]) => Promise<void>,
  check: (write: Write) => void = () => {},
): DocumentBatch {
  const writes: Write[] = [];
  let committed = false;

  function refuseWhenCommitted(): void {
    if (committed) throw databaseError('invalid-argument', 'This batch has been committed already.');
  }

  function add(write: UncheckedWrite): DocumentBatch {
    refuseWhenCommitted();
    const checked = checkWrite(write);
    check(checked);
    if (writes.length === MAX_BATCH_SIZE) {
      throw databaseError('invalid-argument', `A batch holds at most ${MAX_BATCH_SIZE} operations.`);
    }
    writes.push(checked);
    return batch;
  }

  const batch: DocumentBatch = {
    set: (path, fields) => add({ type: 'set', path, fields }),
    update: (path, changes) => add({ type: 'update', path, fields: changes }),
    delete: (path) => add({ type: 'delete', path }),
    commit() {
      refuseWhenCommitted();
      committed = true;
      return writes.length === 0 ? Promise.resolve() : commit(writes);
    },
  };
  return batch;
}

function copyChanges(changes: object, path: DocumentPath): DocumentFields {
  const copy = copyFields(changes, path);
  for (const key of Object.keys(copy)) fieldSteps(key);
  return copy;
}

/** The document after the write. An update of a missing document leaves it missing; only the server refuses it. */
export function applyWrite(fields: DocumentFields | undefined, write: Write): DocumentFields | undefined {
  switch (write.type) {
    case 'set':
      return write.fields;
    case 'delete':
      return undefined;
    case 'update':
      return fields && applyChanges(fields, write.fields);
  }
}

function applyChanges(fields: DocumentFields, changes: DocumentFields): DocumentFields {
  let changed = fields;
  // In the order of the keys, so that a key below another one is laid over it or replaced by it.
  for (const [key, value] of Object.entries(changes)) changed = withField(changed, fieldSteps(key), value);
  return changed;
}
