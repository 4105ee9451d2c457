export interface Analytics {
  setUserId(id: string): void;
  logEvent(name: string, parameters: Readonly<Record<string, unknown>>): void;
}
