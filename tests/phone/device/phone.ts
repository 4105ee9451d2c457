import { readFileSync } from 'node:fs';
import { createRandom } from '../../support/contractCases';
import { findBundle } from './bundle';
import { createClock } from './clock';
import type { Disk } from './disk';
import { createEngine } from './engine';
import { createExpo } from './expoModules';
import { createGestures } from './gestures';
import { createHand } from './hand';
import { insets, type PhonePlatform, size } from './measures';
import { createNativeModules } from './nativeModules';
import { walk } from './nodes';
import { createRenderer } from './renderer';
import { createScreen } from './screen';
import { createSystem } from './system';

interface Start {
  readonly platform: PhonePlatform;
  readonly disk: Disk;
  readonly time: number;
  readonly seed?: number;
}

interface Emitter {
  readonly emit: (name: string, value?: unknown) => void;
}
interface AppRegistry {
  readonly runApplication: (name: string, settings: object) => void;
}

/** Starts the app's release bundle as a phone would, with stand-ins only for what isn't JavaScript. */
export function startPhone({ platform, disk, time, seed = 1 }: Start) {
  const system = createSystem();
  const clock = createClock(time);
  const random = createRandom(seed);
  const engine = createEngine(clock, () => random.below(2 ** 32) / 2 ** 32);
  const screen = createScreen(clock, engine);
  const { drawing, nodes } = createRenderer(screen, clock, engine);
  /** What the app offers to the native side. */
  const callable = new Map<string, () => unknown>();
  const send = (name: string, value?: object) => {
    const emitter = callable.get('RCTDeviceEventEmitter')?.() as Emitter | undefined;
    emitter?.emit(name, engine.give(value));
  };
  const gestures = createGestures(screen, clock, send);
  const parts = { platform, clock, engine, disk, system, gestures: gestures.module, nodes };
  const getModule = createNativeModules(parts);

  const { globals } = engine;
  Object.assign(globals, {
    setTimeout: clock.add,
    clearTimeout: clock.remove,
    setInterval: (call: () => void, delay: number) => clock.add(call, delay, true),
    clearInterval: clock.remove,
    requestAnimationFrame: (call: (time: number) => void) => clock.addFrame(() => call(clock.now())),
    cancelAnimationFrame: clock.remove,
    nativePerformanceNow: clock.now,
    nativeLoggingHook: (message: string, level: number) => level > 2 && system.errors.push(message),
    TextEncoder,
    HermesInternal: { hasPromise: () => true, useEngineQueue: () => true, getRuntimeProperties: () => ({}) },
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, get: () => unknown) => callable.set(name, get),
    RN$handleException(error: unknown) {
      system.errors.push(describe(error));
      return true;
    },
    RN$LegacyInterop_UIManager_getConstants: () => engine.give({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => engine.give({}),
    RN$isRuntimeReady: () => true,
    RN$inExceptionHandler: () => false,
    __turboModuleProxy: getModule,
    nativeModuleProxy: new Proxy(
      {},
      { get: (_, name) => (name === 'RNGetRandomValues' ? getModule(name) : undefined) },
    ),
    nativeFabricUIManager: drawing,
    expo: createExpo(engine, disk, system),
    // Of the worklets' engine.
    _WORKLET: false,
    __RUNTIME_KIND: 1,
    _IS_FABRIC: true,
    _WORKLETS_VERSION_CPP: '0.10.1',
    _REANIMATED_VERSION_CPP: '4.5.1',
    __REANIMATED_IS_REDUCED_MOTION: false,
  });
  engine.run(readFileSync(findBundle(platform), 'utf8'), `${platform}.js`);
  const registry = callable.get('AppRegistry')?.() as AppRegistry | undefined;
  registry?.runApplication('main', engine.give({ rootTag: 11, initialProps: {}, fabric: true }));

  const hand = createHand({ platform, screen, clock, gestures, system });
  const touchBeside = () => hand.touch({ start: { x: size.width / 2, y: insets.top } });
  return {
    ...hand,
    /** Above a popup that leaves room there. */
    touchBeside,
    /** A window each, but on an iPhone most lie in the app's. */
    countPopUps: () =>
      platform === 'android'
        ? screen.getWindows().length - 1
        : [...walk(screen.getWindows().flat())].filter(({ props }) => props.accessibilityViewIsModal).length,
    system,
    wait: clock.wait,
    now: clock.now,
    emit: screen.emit,
    /** Android's button or gesture, which an open modal takes by itself. An iPhone has only what the app offers. */
    async goBack() {
      const modal = screen.getTopModal();
      if (platform === 'ios') await hand.press(/^(back|cancel|close)$/i).catch(touchBeside);
      else if (modal) screen.emit(modal, 'topRequestClose');
      else send('hardwareBackPress');
    },
    /** As when the system needs the memory: nobody tells the app. */
    kill() {
      clock.stop();
      disk.letGo();
    },
  };
}

export type Phone = ReturnType<typeof startPhone>;

const describe = (error: unknown) =>
  error instanceof Object && 'stack' in error ? String(error.stack) : String(error);
