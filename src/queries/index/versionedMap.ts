/**
 * A map that a change leaves as it was: the changed map is a new one, and costs little beside a copy. Most
 * entries stand in a map that the versions share, the latest ones in a small map of each version's own.
 */
export class VersionedMap<Value extends object> {
  private constructor(
    private readonly shared: ReadonlyMap<string, Value>,
    private readonly latest: ReadonlyMap<string, Value>,
  ) {}

  static of<Value extends object>(entries: ReadonlyMap<string, Value>): VersionedMap<Value> {
    return new VersionedMap(entries, new Map());
  }

  get isEmpty(): boolean {
    return this.shared.size + this.latest.size === 0;
  }

  get(key: string): Value | undefined {
    const value = this.latest.size > 0 ? this.latest.get(key) : undefined;
    return value === undefined ? this.shared.get(key) : value;
  }

  with(changes: ReadonlyMap<string, Value>): VersionedMap<Value> {
    const latest = merged(this.latest, changes);
    // Copying the shared map this seldom, and the own map each time, cost about the same in the long run.
    return latest.size ** 2 > 2 * this.shared.size
      ? VersionedMap.of(merged(this.shared, latest))
      : new VersionedMap(this.shared, latest);
  }

  entries(): ReadonlyMap<string, Value> {
    return this.latest.size > 0 ? merged(this.shared, this.latest) : this.shared;
  }
}

function merged<Value>(
  entries: ReadonlyMap<string, Value>,
  changes: ReadonlyMap<string, Value>,
): ReadonlyMap<string, Value> {
  const result = new Map(entries);
  for (const [key, value] of changes) result.set(key, value);
  return result;
}
