/** What a field yields where nothing is stored. Shared, so that a getter gives the same object each time. */
export const noItems: readonly never[] = Object.freeze([]);
export const noEntries: Readonly<Record<string, never>> = Object.freeze(Object.create(null));

/** Makes a getter yield its default for null, false, zero and the empty text as well. */
export const anyEmpty = 'anyEmpty';

type Leaf = string | number | boolean | readonly unknown[] | ((...args: never) => unknown);

/** The declared fields; a map's keys are data, not fields. */
type FieldName<Source> = keyof { [Key in keyof Source as string extends Key ? never : Key]: 0 } & string;

/** The dotted paths to the fields of a record and of the records inside it, at most four steps long. */
type PathOf<Source, Steps extends 0[] = []> = Steps['length'] extends 4
  ? never
  : Source extends Leaf
    ? never
    : {
        [Key in FieldName<Source>]: Key | `${Key}.${PathOf<NonNullable<Source[Key]>, [...Steps, 0]>}`;
      }[FieldName<Source>];

/** A record that may be missing makes the fields inside it optional. */
type ValueAt<Source, Path extends string> = Path extends `${infer Key}.${infer Rest}`
  ? ValueAt<ValueAt<Source, Key>, Rest>
  : Source extends null | undefined
    ? undefined
    : Path extends keyof Source
      ? Source[Path]
      : undefined;

/** The default adds nothing to the type where the field could hold it anyway. */
type Or<Value, Default> = [Default] extends [Value] ? Value : Value | Default;

/**
 * Makes getters that each read the field at one path of a record, and never fail where a record is missing.
 * The default stands in for an absent field; a stored value, even null or false, is handed over as it is.
 */
export function gettersOf<Source>() {
  function read<const Path extends PathOf<Source>>(path: Path): (source: Source) => ValueAt<Source, Path>;
  function read<const Path extends PathOf<Source>, const Default>(
    path: Path,
    otherwise: Default,
  ): (source: Source) => Or<Exclude<ValueAt<Source, Path>, undefined>, Default>;
  function read<const Path extends PathOf<Source>, const Default>(
    path: Path,
    otherwise: Default,
    empty: typeof anyEmpty,
  ): (source: Source) => Or<NonNullable<ValueAt<Source, Path>>, Default>;
  function read(path: string, otherwise?: unknown, empty?: typeof anyEmpty) {
    const keys = path.split('.');
    return (source: Source) => {
      let value: unknown = source;
      for (const key of keys) value = (value as Readonly<Record<string, unknown>> | null | undefined)?.[key];
      return value === undefined || (empty && !value) ? otherwise : value;
    };
  }
  return read;
}
