import vm from 'node:vm';
import type { Clock } from './clock';

/** The globals of the app. What a phone puts there has names of its own. */
export type Globals = typeof globalThis & Record<string, unknown>;

/** What Node's engine has and Hermes, as phones run it, lacks. */
const lacking = `
  delete Array.prototype.toSorted;
  delete Array.fromAsync;
  delete Object.groupBy;
  delete Map.groupBy;
  delete globalThis.Iterator;
  for (const name of ['Locale', 'Segmenter', 'PluralRules', 'RelativeTimeFormat', 'ListFormat', 'DisplayNames']) {
    delete Intl[name];
  }
  for (const name of ['FinalizationRegistry', 'WebAssembly', 'SharedArrayBuffer']) delete globalThis[name];
`;

/** An engine of its own for one start of the app, with nothing of Node's and no browser's `document`. */
export function createEngine(clock: Clock, random: () => number) {
  const context = vm.createContext({});
  const globals: Globals = vm.runInContext('globalThis', context);
  vm.runInContext(lacking, context);

  const { Date: EngineDate, Math: math } = globals;
  globals.Date = class extends EngineDate {
    constructor(...parts: []) {
      super(...((parts.length > 0 ? parts : [clock.now()]) as []));
    }
    static override now = clock.now;
  } as DateConstructor;
  math.random = random;

  return {
    globals,
    run: (code: string, filename: string) => void vm.runInContext(code, context, { filename }),
    /** Plain data as the app's own: it would not take Node's lists and objects for its kind. */
    give: <Value>(value: Value): Value =>
      value === undefined ? value : globals.JSON.parse(JSON.stringify(value)),
  };
}

export type Engine = ReturnType<typeof createEngine>;
