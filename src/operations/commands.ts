import type { Task } from '@/core/documents';
import { ActionType } from '@/core/store/actionTypes';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { MessageType } from '@/core/vocabulary';
import type { Outcome } from '@/data/persistence/outcome';
import type { ChangeSet } from '@/model/changes/changes';
import type { Documents } from '@/platform/documents/types';
import { find } from '@/queries/tasks';

export type MaybeId = string | null | undefined;

/** Whether a command's own checks passed. Only taking a completion back has to load something before it knows. */
export type Passed = boolean | Promise<boolean>;

type NameOf<Type, Ending extends string> = Type extends `${infer Name}_${Ending}` ? Name : never;
type PairName = NameOf<keyof typeof ActionType, 'SUCCESS'> & NameOf<keyof typeof ActionType, 'ERROR'>;

/** The pair of action types under which a command reports, and the documents that it is about. */
export const reportAs = (name: PairName, about?: readonly MaybeId[]): Outcome => ({
  successType: ActionType[`${name}_SUCCESS`],
  errorType: ActionType[`${name}_ERROR`],
  about: about?.flatMap((id) => id || []),
});

/** An operation that only answers a question, and does so at once. */
export const query =
  <Answer>(read: (state: RootState) => Answer): Operation<Answer> =>
  (_dispatch, getState) =>
    read(getState());

/** For a refusal that belongs to no write. */
export const reportRefusal = (message: string) =>
  setError({ error: { message }, type: MessageType.LOGICAL_ERROR });

export const hasChanges = ({ tasks = {}, plans = {}, events = {} }: ChangeSet): boolean =>
  ![tasks, plans, events].every(isObjectEmpty);

/** Those that are loaded, each once, in the given order. */
export const findTasks = (taskIds: readonly string[], state: RootState): Task[] =>
  [...new Set(taskIds)].flatMap((id) => find(id, state) ?? []);

/**
 * A command that needs documents which no listener holds. The second half looks its tasks up anew, as anything
 * can have changed meanwhile, and is left out where somebody else has signed in.
 */
export const afterLoading =
  <Loaded>(
    errorType: Outcome['errorType'],
    load: (state: RootState, documents: Documents) => Promise<Loaded>,
    proceed: (loaded: Loaded) => Operation<Passed>,
  ): Operation<Promise<boolean>> =>
  async (dispatch, getState, { getFirestore }) => {
    const { uid } = getState().firebase.auth;
    const isSameAccount = () => getState().firebase.auth.uid === uid;
    let loaded: Loaded;
    try {
      loaded = await load(getState(), getFirestore());
    } catch (error) {
      if (isSameAccount()) dispatch({ type: errorType, payload: { error, type: MessageType.FATAL_ERROR } });
      return false;
    }
    return isSameAccount() && dispatch(proceed(loaded));
  };
