import type { ThunkAction, ThunkDispatch, UnknownAction } from '@reduxjs/toolkit';
import type { RootState } from '@/core/store/state';
import type { Documents } from '@/platform/documents/types';
import type { FirebaseApp } from '@/platform/types';

/** What every operation receives besides the dispatcher and the state reader. */
export interface OperationExtra {
  readonly getFirebase: () => FirebaseApp;
  readonly getFirestore: () => Documents;
  /** Runs a function so that the dispatches inside it redraw the screens once. */
  readonly batch: (run: () => void) => void;
}

/** Dispatching an operation hands back what it returns. */
export type Operation<Result = void> = ThunkAction<Result, RootState, OperationExtra, UnknownAction>;
export type AppDispatch = ThunkDispatch<RootState, OperationExtra, UnknownAction>;
