/**
 * The contract between the app and whatever reports its errors: init takes the release details and
 * a filter for events. The filter is generic, so each library's own event type passes through it
 * unchanged.
 */
export interface ReportedEvent {
  readonly extra?: Readonly<Record<string, unknown>>;
  readonly exception?: { readonly values?: readonly { readonly value?: string }[] };
}

export interface ReporterOptions {
  readonly environment: string;
  readonly release: string;
  readonly dist: string;
  readonly enableAutoSessionTracking: boolean;
  /** Null drops the event. The hint carries the exception that produced it. */
  readonly beforeSend: <E extends ReportedEvent>(
    event: E,
    hint: { readonly originalException?: unknown },
  ) => E | null;
}

export interface ErrorReporter {
  init(options: ReporterOptions): void;
  setUser(user: { readonly id: string }): void;
  captureException(error: unknown): void;
}
