import { createAnimations, createWorklets } from './animations';
import type { Clock } from './clock';
import { getConstants } from './constants';
import { createDialogs } from './dialogs';
import type { Disk } from './disk';
import type { Engine } from './engine';
import type { PhonePlatform } from './measures';
import type { System } from './system';

type Method = (...values: never[]) => unknown;
type Methods = Readonly<Record<string, Method>>;
type Answer = (...values: unknown[]) => void;

const createValueStorage = ({ values }: Disk, { give }: Engine) => ({
  multiGet: (keys: string[], answer: Answer) =>
    answer(null, give(keys.map((key) => [key, values.get(key) ?? null]))),
  multiSet(pairs: [string, string][], answer: Answer) {
    for (const [key, value] of pairs) values.set(key, value);
    answer(null);
  },
  multiRemove(keys: string[], answer: Answer) {
    for (const key of keys) values.delete(key);
    answer(null);
  },
});

interface Parts {
  readonly platform: PhonePlatform;
  readonly clock: Clock;
  readonly engine: Engine;
  readonly disk: Disk;
  readonly system: System;
  readonly gestures: Methods;
  readonly nodes: Methods;
}

/** What is written in Kotlin, Objective-C or C++ in React Native and its packages. Other methods answer nothing. */
export function createNativeModules({ platform, clock, engine, disk, system, gestures, nodes }: Parts) {
  const { give, globals } = engine;
  const installWorklets = (name: string) => ({
    installTurboModule() {
      Object.assign(globals, { [name]: createWorklets() });
      return true;
    },
  });
  const wifi = { type: 'wifi', isConnected: true, isInternetReachable: true, details: {} };

  const modules: Readonly<Record<string, Methods | null>> = {
    ...createDialogs(system),
    AppState: { getCurrentAppState: (answer: Answer) => answer(give({ app_state: 'active' })) },
    RNCNetInfo: { getCurrentState: async () => give(wifi) },
    IntentAndroid: { getInitialURL: async () => null },
    LinkingManager: { getInitialURL: async () => null },
    NativeMicrotasksCxx: { queueMicrotask },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (call: (deadline: object) => void) =>
        clock.add(() => call({ didTimeout: false, timeRemaining: () => 20 }), 50),
      cancelIdleCallback: clock.remove,
    },
    RNGetRandomValues: {
      getRandomBase64: (count: number) =>
        Buffer.from(Array.from({ length: count }, () => globals.Math.random() * 256)).toString('base64'),
    },
    ...Object.fromEntries(
      ['RNCDatePicker', 'RNCTimePicker', 'RNCMaterialDatePicker', 'RNCMaterialTimePicker'].map((name) => [
        name,
        { open: async () => give({ action: 'dismissedAction' }), dismiss: async () => true },
      ]),
    ),
    ToastAndroid: { showWithGravity: (message: string) => system.toasts.push(message) },
    DeviceEventManager: {
      invokeDefaultBackPressHandler() {
        system.exits += 1;
      },
    },
    AccessibilityInfo: { isReduceMotionEnabled: (answer: Answer) => answer(false) },
    AccessibilityManager: { getCurrentReduceMotionState: (answer: Answer) => answer(false) },
    ExceptionsManager: {
      reportException: ({ message }: { readonly message: string }) => system.errors.push(message),
    },
    [platform === 'ios' ? 'NativeAnimatedTurboModule' : 'NativeAnimatedModule']: createAnimations(
      clock,
      engine,
    ),
    RNCAsyncStorage: createValueStorage(disk, engine),
    RNGestureHandlerModule: gestures,
    NativeDOMCxx: nodes,
    WorkletsModule: installWorklets('__workletsModuleProxy'),
    ReanimatedModule: installWorklets('__reanimatedModuleProxy'),
    // The app does without these, as a phone may.
    NativePerformanceCxx: null,
    NativeMutationObserverCxx: null,
    NativeIntersectionObserverCxx: null,
    SegmentFetcher: null,
    PushNotificationManager: null,
    RNC_AsyncSQLiteDBStorage: null,
    PlatformLocalStorage: null,
  };

  const constants = getConstants(platform);
  const made = new Map<string, object>();
  return function getModule(name: string): object | null {
    const methods = modules[name];
    if (methods === null) return null;
    let module = made.get(name);
    if (!module) {
      const known = { ...methods, getConstants: () => give(constants[name] ?? {}) };
      const doNothing = () => {};
      module = new Proxy(known, {
        get: (_, key) =>
          Reflect.get(known, key) ?? (typeof key === 'symbol' || key === 'then' ? undefined : doNothing),
      });
      made.set(name, module);
    }
    return module;
  };
}
