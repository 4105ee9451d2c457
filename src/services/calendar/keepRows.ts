import { keepList } from '@/core/utils';

/**
 * A row that says the same as one already shown is that one, so that the list need not draw it again; and so with
 * the whole list.
 */
export function keepUnchangedRows<Row>(
  rows: readonly Row[],
  shown: readonly Row[],
  isSame: (a: Row, b: Row) => boolean,
  getKey: (row: Row) => string,
): readonly Row[] {
  if (shown.length === 0) return rows;
  let places: ReadonlyMap<string, number> | undefined;
  // Most rows stand where they stood.
  let next = 0;
  const kept = rows.map((row) => {
    const expected = shown[next];
    if (expected && isSame(expected, row)) {
      next += 1;
      return expected;
    }
    places ??= new Map(shown.map((known, place) => [getKey(known), place]));
    const place = places.get(getKey(row));
    if (place === undefined) return row;
    next = place + 1;
    const known = shown[place];
    return known && isSame(known, row) ? known : row;
  });
  return keepList(shown, kept);
}
