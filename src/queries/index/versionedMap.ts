/** How many times larger than the next each of the maps is, at the least. */
const STEP = 4;

/**
 * A map that a change leaves as it was: the changed map is a new one, and costs little beside the change. The
 * entries stand in a few maps that the versions share, and a large one is only copied once in many changes.
 */
export class VersionedMap<Value extends object> {
  /** The latest, and smallest, first. */
  private constructor(
    private readonly latest: ReadonlyMap<string, Value>,
    private readonly older?: VersionedMap<Value>,
  ) {}

  static of<Value extends object>(entries: ReadonlyMap<string, Value>): VersionedMap<Value> {
    return new VersionedMap(entries);
  }

  get isEmpty(): boolean {
    return this.latest.size === 0;
  }

  get(key: string): Value | undefined {
    return this.latest.get(key) ?? this.older?.get(key);
  }

  /** Keeps the given map, which must stay as it is. */
  with(changes: ReadonlyMap<string, Value>): VersionedMap<Value> {
    if (changes.size === 0) return this;
    if (this.latest.size >= STEP * changes.size) return new VersionedMap(changes, this);
    const latest = merged(this.latest, changes);
    return this.older?.with(latest) ?? new VersionedMap(latest);
  }

  entries(): ReadonlyMap<string, Value> {
    return this.older ? merged(this.older.entries(), this.latest) : this.latest;
  }
}

function merged<Value>(
  entries: ReadonlyMap<string, Value>,
  changes: ReadonlyMap<string, Value>,
): ReadonlyMap<string, Value> {
  const result = new Map<string, Value>();
  const take = (value: Value, key: string) => result.set(key, value);
  entries.forEach(take);
  changes.forEach(take);
  return result;
}
