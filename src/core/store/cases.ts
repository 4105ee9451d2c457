import type { UnknownAction } from '@reduxjs/toolkit';
import { MobileAppActionType } from '@/core/vocabulary';
import type { ActionName, ActionOf, Offered } from './actions';
import { ActionType } from './actionTypes';

/** A slice's answer to each kind of action that it knows, under the name of the kind's constant. */
export type Cases<State> = {
  readonly [Name in ActionName]?: (state: State, action: ActionOf<Name>) => State;
};

const kinds: Readonly<Record<string, string>> = { ...ActionType, ...MobileAppActionType };

/**
 * A slice without drafts or freezing: with 20,000 tasks in the state these would cost more than the
 * changes. A kind without a case leaves the very same state, so that nothing redraws for it.
 */
export function reducerOf<State>(initialState: State, cases: Cases<State>) {
  // The store hands every action to every slice. Which fields a kind carries is settled in `ActionOf`.
  const byType = new Map<string, (state: State, action: never) => State>(
    Object.entries(cases).map(([name, apply]) => [kinds[name] ?? name, apply]),
  );
  return (state: State = initialState, action: UnknownAction): State =>
    byType.get(action.type)?.(state, action as never) ?? state;
}

const isPresent = (value: unknown) => value !== undefined && value !== null;

const pick = (source: object, fields: readonly PropertyKey[], accept: (value: unknown) => boolean) =>
  Object.fromEntries(
    fields.map((field) => [field, Reflect.get(source, field)]).filter(([, value]) => accept(value)),
  );

/** The cases that only set fields of a slice. */
export const settersOf = <State extends object>() => ({
  /** The field becomes the payload itself. */
  set:
    <Field extends keyof State>(field: Field) =>
    (state: State, { payload }: { readonly payload: State[Field] }): State => ({
      ...state,
      [field]: payload,
    }),
  /** The fields become the payload's fields of the same names, also where it has none. */
  take:
    <Field extends keyof State>(...fields: Field[]) =>
    (state: State, { payload }: { readonly payload: Pick<State, Field> }): State => ({
      ...state,
      ...pick(payload, fields, () => true),
    }),
  /** Only the fields that the payload has change. Without any of them the state stays the same object. */
  takePresent:
    <Field extends keyof State>(...fields: Field[]) =>
    (state: State, { payload }: { readonly payload: Offered<State, Field> }): State => {
      const changes = pick(payload, fields, isPresent);
      return Object.keys(changes).length > 0 ? { ...state, ...changes } : state;
    },
});

/** One case for several kinds. */
export const forAll = <const Name extends ActionName, Case>(names: readonly Name[], apply: Case) =>
  Object.fromEntries(names.map((name) => [name, apply])) as Readonly<Record<Name, Case>>;
