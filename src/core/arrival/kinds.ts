import { parseText } from '@/core/dates/parseText';
import type { Timestamp } from '@/platform/documents/types';

/** Answers with the value itself where it is sound, else with what is sound of it, else with no value. */
export type Kind<Value> = (value: unknown) => Value | undefined;

/** Texts that this client doesn't know are kept: others may know them. */
type AnyText<Value> = Value extends string ? string : Value;

/** A kind for each declared field, which takes null just where the field's type does. */
export type KindsOfFields<Source> = {
  readonly [Name in keyof Source as string extends Name ? never : Name]-?: Kind<AnyText<Source[Name]>> &
    (null extends Source[Name] ? { readonly takesNull: true } : { readonly takesNull?: never });
};

export const text: Kind<string> = (value) => (typeof value === 'string' ? value : undefined);

export const flag: Kind<boolean> = (value) => (typeof value === 'boolean' ? value : undefined);

export const number: Kind<number> = (value) =>
  typeof value === 'number' && Number.isFinite(value) ? value : undefined;

export const anything: Kind<unknown> = (value) => value ?? undefined;

/** By length: looking an id up by its text takes long, and there are many. */
const taken: string[][] = [];
for (const name of Object.getOwnPropertyNames(Object.prototype)) {
  taken[name.length] = [...(taken[name.length] ?? []), name];
}

/** Documents are filed under their ids in plain objects, which have something under "constructor" already. */
export const id: Kind<string> = (value) =>
  typeof value === 'string' && !taken[value.length]?.includes(value) ? value : undefined;

/** One of a set of values, known here or not. They are looked up in plain objects too. */
export const code = id;

const anyZone = { instantOf: (wallTime: number) => wallTime };

/** A day, or a day and a time. */
export const date: Kind<string> = (value) =>
  typeof value === 'string' && !Number.isNaN(parseText(value, anyZone)) ? value : undefined;

const isTimestamp = (value: object): value is Timestamp =>
  'toDate' in value && typeof value.toDate === 'function';

export const timestamp: Kind<Timestamp> = (value) =>
  typeof value === 'object' && value !== null && isTimestamp(value) ? value : undefined;

const isRecord = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !isTimestamp(value);

export const orNull = <Value>(kind: Kind<Value>) =>
  Object.assign((value: unknown) => (value === null ? null : kind(value)), { takesNull: true } as const);

/** A bad entry leaves the list, and the others stay. */
export const listOf =
  <Item>(kind: Kind<Item>): Kind<readonly Item[]> =>
  (value) => {
    if (!Array.isArray(value)) return undefined;
    let mended: Item[] | undefined;
    for (let place = 0; place < value.length; place++) {
      const item = kind(value[place]);
      if (item !== value[place]) mended ??= value.slice(0, place);
      if (item !== undefined) mended?.push(item);
    }
    return mended ?? value;
  };

interface Needs<Source> {
  /** The fields without which the record says nothing, so that it goes as a whole. */
  readonly needed?: readonly (keyof Source & string)[];
  /** What readers get in place of a field that they can't do without. */
  readonly otherwise?: Partial<Source>;
}

/** A wrong field reads as absent. Unknown fields stay, as records are written back whole. */
export function recordOf<Source extends object>(
  fields: KindsOfFields<Source>,
  { needed = [], otherwise }: Needs<Source> = {},
): Kind<Source> {
  const kinds = new Map(Object.entries(fields as Readonly<Record<string, Kind<unknown>>>));
  const fallbacks = Object.keys(otherwise ?? {});
  return (value) => {
    if (!isRecord(value)) return undefined;
    let mended: Record<string, unknown> | undefined;
    for (const name in value) {
      const kind = kinds.get(name);
      if (!kind) continue;
      const found = value[name];
      const field = kind(found);
      if (field === found) continue;
      mended ??= { ...value };
      if (field === undefined) delete mended[name];
      else mended[name] = field;
    }
    const record = mended ?? value;
    for (const name of needed) if (!(name in record)) return undefined;
    for (const name of fallbacks) if (!(name in record)) return { ...otherwise, ...record } as Source;
    return record as Source;
  };
}
