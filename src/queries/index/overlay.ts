import type { ById, StoredRecord } from '@/core/store/state';
import type { Change, Source } from './changes';
import type { VersionedMap } from './versionedMap';

/**
 * A listener's result with changes laid over it. It reads like a changed copy, but a copy is only made when
 * somebody asks for the whole map or list: a rule that takes in one change after the other seldom does.
 */
export function overlay<Document extends StoredRecord>(
  source: Source<Document>,
  changes: VersionedMap<Change<Document>>,
  /** Whether the listener would deliver the document. */
  belongs: (document: Document) => boolean = () => true,
): Source<Document> {
  if (changes.isEmpty) return source;
  const { data, ordered } = source;
  const read = (id: string): Document | undefined => {
    const change = changes.get(id);
    if (!change) return data[id];
    return change.after && belongs(change.after) ? change.after : undefined;
  };
  const copyList = () => [
    ...ordered.flatMap((document) => (changes.get(document.id) ? (read(document.id) ?? []) : document)),
    ...[...changes.entries().keys()].flatMap((id) => (data[id] ? [] : (read(id) ?? []))),
  ];
  const whole = {
    list: onDemand(copyList),
    map: onDemand(
      (): ById<Document> => Object.fromEntries(whole.list().map((document) => [document.id, document])),
    ),
  };
  return {
    data: new Proxy<Record<string, Document>>(
      {},
      {
        get: (_, key) => (typeof key === 'string' ? read(key) : undefined),
        has: (_, key) => key in whole.map(),
        ownKeys: () => Reflect.ownKeys(whole.map()),
        getOwnPropertyDescriptor: (_, key) => Reflect.getOwnPropertyDescriptor(whole.map(), key),
      },
    ),
    get ordered() {
      return whole.list();
    },
  };
}

function onDemand<Value extends object>(make: () => Value): () => Value {
  let value: Value | undefined;
  return () => {
    value ??= make();
    return value;
  };
}
