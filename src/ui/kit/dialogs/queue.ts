import { useSyncExternalStore } from 'react';
import type { ActionSheetRequest, AlertRequest, ToastRequest } from './types';

/** What was asked for, told apart from an equal request after it. */
export interface Queued<Request> {
  readonly id: number;
  readonly request: Request;
}

/** Requests that the dialog host shows one after the other, the oldest first. */
class Queue<Request> {
  private entries: readonly Queued<Request>[] = [];
  private lastId = 0;
  private readonly listeners = new Set<() => void>();

  add(request: Request): void {
    this.lastId += 1;
    this.change([...this.entries, { id: this.lastId, request }]);
  }

  /** Takes the place of what says the same, which nobody has to read twice. */
  replace(request: Request, isSame: (other: Request) => boolean): void {
    this.entries = this.entries.filter((entry) => !isSame(entry.request));
    this.add(request);
  }

  remove(entry: Queued<Request>): void {
    this.change(this.entries.filter((each) => each !== entry));
  }

  readonly getFirst = (): Queued<Request> | undefined => this.entries[0];

  readonly subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };

  private change(entries: readonly Queued<Request>[]): void {
    this.entries = entries;
    for (const listener of this.listeners) listener();
  }
}

export type DialogRequest =
  | { readonly kind: 'alert'; readonly alert: AlertRequest }
  | { readonly kind: 'actionSheet'; readonly sheet: ActionSheetRequest };

export const dialogs = new Queue<DialogRequest>();
export const toasts = new Queue<ToastRequest>();
export const announcements = new Queue<string>();

export function useFirst<Request>(queue: Queue<Request>): Queued<Request> | undefined {
  return useSyncExternalStore(queue.subscribe, queue.getFirst);
}
