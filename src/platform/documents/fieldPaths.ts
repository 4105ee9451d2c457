import { databaseError } from './errors';
import type { DocumentFields, DocumentValue } from './types';
import { isFields, isReservedName } from './values';

/** "zentConfig.plans" -> ["zentConfig", "plans"] */
export function fieldSteps(key: string): readonly string[] {
  const steps = key.split('.');
  if (steps.some(isReservedName)) {
    throw databaseError('invalid-argument', `"${key}" is no field's path.`);
  }
  return steps;
}

export function fieldAt(fields: DocumentFields, steps: readonly string[]): DocumentValue | undefined {
  let value: DocumentValue | undefined = fields;
  for (const step of steps) {
    if (!isFields(value) || !Object.hasOwn(value, step)) return undefined;
    value = value[step];
  }
  return value;
}

/**
 * A copy in which one nested field has a new value. Missing parents are created, also in place of a
 * parent that is no map; everything beside the path is shared with the original.
 */
export function withField(
  fields: DocumentFields,
  [step = '', ...rest]: readonly string[],
  value: DocumentValue,
): DocumentFields {
  if (rest.length === 0) return Object.freeze({ ...fields, [step]: value });
  const parent = fieldAt(fields, [step]);
  return Object.freeze({ ...fields, [step]: withField(isFields(parent) ? parent : {}, rest, value) });
}
