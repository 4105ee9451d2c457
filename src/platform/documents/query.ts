import { databaseError } from './errors';
import { fieldAt, fieldSteps } from './fieldPaths';
import { checkCollection } from './paths';
import { isTimestamp } from './timestamp';
import {
  type Comparison,
  type DocumentFields,
  type DocumentQuery,
  type DocumentValue,
  MAX_LISTED_VALUES,
  type StoredDocument,
} from './types';
import { copyValue, isFields } from './values';

/** A query made ready to look at many documents. */
export interface PreparedQuery {
  matches(fields: DocumentFields): boolean;
  /** The order of two documents that both match. */
  compare(a: StoredDocument, b: StoredDocument): number;
  readonly limit: number;
}

interface Order {
  readonly steps: readonly string[];
  readonly direction: 1 | -1;
}

/** Refuses a query that the cloud database would refuse. */
export function prepareQuery({
  collection,
  where = [],
  orderBy,
  limit = Infinity,
}: DocumentQuery): PreparedQuery {
  checkCollection(collection);
  if (!(limit > 0))
    throw databaseError('invalid-argument', `A query cannot be limited to ${limit} documents.`);
  const conditions = where.map(([field, comparison, value]) => {
    const steps = fieldSteps(field);
    const operand = copyValue(value, `the condition on ${field}`);
    return { steps, matches: (other: DocumentValue) => holds(other, comparison, operand) };
  });
  for (const [field, comparison, value] of where) {
    if (comparison === 'in' && !(isList(value) && value.length > 0 && value.length <= MAX_LISTED_VALUES))
      throw databaseError('invalid-argument', `The values for ${field} are none, or too many.`);
  }
  const ranges = where.filter(([, comparison]) => comparison !== '==' && comparison !== 'in');
  const rangeFields = new Set(ranges.map(([field]) => field));
  if (rangeFields.size > 1) throw databaseError('invalid-argument', 'Ranges may stand on one field only.');

  // After the asked order come the range field and the id, both in its direction.
  const direction = orderBy?.descending ? -1 : 1;
  const orderFields = new Set([...(orderBy ? [orderBy.field] : []), ...rangeFields]);
  const orders: Order[] = [...orderFields].map((field) => ({ steps: fieldSteps(field), direction }));

  return {
    limit,
    matches: (fields) =>
      conditions.every(({ steps, matches }) => {
        const value = fieldAt(fields, steps);
        return value !== undefined && matches(value);
      }) && orders.every(({ steps }) => fieldAt(fields, steps) !== undefined),
    compare(a, b) {
      for (const { steps } of orders) {
        const order = compareValues(fieldAt(a.data, steps) ?? null, fieldAt(b.data, steps) ?? null);
        if (order !== 0) return order * direction;
      }
      return compareText(a.id, b.id) * direction;
    },
  };
}

/** Values of different types never compare, not even in a range. */
function holds(value: DocumentValue, comparison: Comparison, operand: DocumentValue): boolean {
  if (comparison === 'in') return isList(operand) && operand.some((each) => holds(value, '==', each));
  if (typeRank(value) !== typeRank(operand)) return false;
  const order = compareValues(value, operand);
  switch (comparison) {
    case '==':
      return order === 0;
    case '<':
      return order < 0;
    case '<=':
      return order <= 0;
    case '>':
      return order > 0;
    case '>=':
      return order >= 0;
  }
}

function typeRank(value: DocumentValue): number {
  if (value === null) return 0;
  if (typeof value === 'boolean') return 1;
  if (typeof value === 'number') return 2;
  if (isTimestamp(value)) return 3;
  if (typeof value === 'string') return 4;
  return Array.isArray(value) ? 5 : 6;
}

/** The one order of all values: by type first, then within the type. */
export function compareValues(a: DocumentValue, b: DocumentValue): number {
  if (typeof a === 'string' && typeof b === 'string') return compareText(a, b);
  if (typeof a === 'number' && typeof b === 'number') return compareNumbers(a, b);
  if (typeof a === 'boolean' && typeof b === 'boolean') return Number(a) - Number(b);
  if (isTimestamp(a) && isTimestamp(b)) return a.seconds - b.seconds || a.nanoseconds - b.nanoseconds;
  if (isList(a) && isList(b)) return compareLists(a, b);
  if (isFields(a) && isFields(b)) return compareFields(a, b);
  return typeRank(a) - typeRank(b);
}

function isList(value: DocumentValue): value is readonly DocumentValue[] {
  return Array.isArray(value);
}

/** NaN comes before every other number and equals itself; 0 and -0 are equal. */
function compareNumbers(a: number, b: number): number {
  if (a < b) return -1;
  if (a > b) return 1;
  return a === b ? 0 : Number(Number.isNaN(b)) - Number(Number.isNaN(a));
}

/** By code points, which is also the order of the texts' UTF-8 bytes. */
export function compareText(a: string, b: string): number {
  if (a === b) return 0;
  const length = Math.min(a.length, b.length);
  for (let index = 0; index < length; index++) {
    const left = a.charCodeAt(index);
    const right = b.charCodeAt(index);
    if (left === right) continue;
    // Half of a pair stands for a code point above all that fit in one unit.
    const pairs = Number(isHalf(left)) - Number(isHalf(right));
    return pairs || left - right;
  }
  return a.length - b.length;
}

function isHalf(unit: number): boolean {
  return unit >= 0xd800 && unit <= 0xdfff;
}

function compareLists(a: readonly DocumentValue[], b: readonly DocumentValue[]): number {
  for (const [index, item] of a.entries()) {
    const other = b[index];
    if (other === undefined) return 1;
    const order = compareValues(item, other);
    if (order !== 0) return order;
  }
  return a.length - b.length;
}

/** As lists of their fields in the order of the names, each by its name and then its value. */
function compareFields(a: DocumentFields, b: DocumentFields): number {
  const names = Object.keys(a).sort(compareText);
  const otherNames = Object.keys(b).sort(compareText);
  for (const [index, name] of names.entries()) {
    const otherName = otherNames[index];
    if (otherName === undefined) return 1;
    const order = compareText(name, otherName) || compareValues(a[name] ?? null, b[otherName] ?? null);
    if (order !== 0) return order;
  }
  return names.length - otherNames.length;
}
