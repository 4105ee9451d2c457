import type { Statement } from 'node-sqlite3-wasm';
import type { Disk } from './disk';
import type { Engine } from './engine';
import type { System } from './system';

type Listener = (...values: unknown[]) => void;

class EventEmitter {
  readonly #listeners = new Map<string, Set<Listener>>();
  addListener(name: string, listener: Listener) {
    const listeners = this.#listeners.get(name) ?? new Set();
    this.#listeners.set(name, listeners.add(listener));
    return { remove: () => void listeners.delete(listener) };
  }
  removeAllListeners(name: string) {
    this.#listeners.delete(name);
  }
  emit(name: string, ...values: unknown[]) {
    for (const listener of this.#listeners.get(name) ?? []) listener(...values);
  }
  listenerCount = (name: string) => this.#listeners.get(name)?.size ?? 0;
}
class SharedObject extends EventEmitter {
  release() {}
}

/** The native halves of `expo-sqlite`, whose own JavaScript runs above them. */
function createSqlite({ give }: Engine, disk: Disk) {
  type Row = Readonly<Record<string, unknown>>;
  class NativeDatabase extends SharedObject {
    readonly database;
    constructor(path: string) {
      super();
      this.database = disk.openDatabase(path);
    }
    async initAsync() {}
    async closeAsync() {
      this.database.close();
    }
    async execAsync(source: string) {
      this.database.exec(source);
    }
    async prepareAsync(statement: NativeStatement, source: string) {
      statement.prepared = this.database.prepare(source);
    }
  }
  class NativeStatement extends SharedObject {
    prepared: Statement | undefined;
    #rows: Row[] = [];
    #columns: string[] = [];
    async runAsync(_database: NativeDatabase, parameters: Record<string, string>) {
      // Numbered from 0 on, or a list already.
      this.#rows = this.prepared?.all(Object.values(parameters)) as Row[];
      this.#columns = Object.keys(this.#rows[0] ?? {});
      return give({
        lastInsertRowId: 0,
        changes: 0,
        firstRowValues: Object.values(this.#rows.shift() ?? {}),
      });
    }
    getAllAsync = async () => give(this.#rows.splice(0).map(Object.values));
    async stepAsync() {
      const row = this.#rows.shift();
      return row ? give(Object.values(row)) : null;
    }
    getColumnNamesAsync = async () => give(this.#columns);
    async resetAsync() {}
    async finalizeAsync() {
      this.prepared?.finalize();
    }
  }
  return {
    defaultDatabaseDirectory: '/data/SQLite',
    bundledExtensions: {},
    ensureDatabasePathExistsAsync: async () => {},
    NativeDatabase,
    NativeStatement,
    NativeSession: SharedObject,
  };
}

function createFileSystem({ files }: Disk) {
  class FileSystemPath extends SharedObject {
    constructor(public uri: string) {
      super();
    }
    validatePath() {}
  }
  class FileSystemFile extends FileSystemPath {
    get exists() {
      return files.has(this.uri);
    }
    async text() {
      const text = files.get(this.uri);
      if (text === undefined) throw new Error(`There is no file ${this.uri}.`);
      return text;
    }
    write(text: string) {
      files.set(this.uri, text);
    }
    moveSync(target: FileSystemFile, options?: { readonly overwrite?: boolean }) {
      const text = files.get(this.uri);
      if (text === undefined) throw new Error(`There is no file ${this.uri}.`);
      if (target.exists && !options?.overwrite) throw new Error(`${target.uri} exists already.`);
      files.set(target.uri, text);
      files.delete(this.uri);
      this.uri = target.uri;
    }
    delete() {
      files.delete(this.uri);
    }
  }
  return {
    documentDirectory: 'file:///data/files/',
    cacheDirectory: 'file:///data/cache/',
    bundleDirectory: 'asset:///',
    appleSharedContainers: {},
    FileSystemFile,
    FileSystemDirectory: FileSystemPath,
    FileSystemUploadTask: SharedObject,
    FileSystemDownloadTask: SharedObject,
    FileSystemWatcher: SharedObject,
  };
}

/** What is written in Kotlin or Swift in Expo's packages. */
export function createExpo(engine: Engine, disk: Disk, system: System) {
  const { give } = engine;
  const modules: Readonly<Record<string, object>> = {
    ExponentConstants: {
      executionEnvironment: 'bare',
      statusBarHeight: 24,
      manifest: JSON.stringify({ name: 'Zentimo', slug: 'zentimo' }),
    },
    ExpoSplashScreen: {
      hide() {
        system.isSplashHidden = true;
      },
      setOptions() {},
    },
    ExpoFontLoader: { getLoadedFonts: () => give([]), loadAsync: async () => {} },
    ExpoAsset: { downloadAsync: async (uri: string) => `file:///${uri}` },
    ExpoApplication: {
      applicationId: 'app.zentimo.mobile',
      nativeApplicationVersion: '1',
      nativeBuildVersion: '1',
    },
    ExpoDevice: { isDevice: true, osVersion: '15', deviceType: 1, brand: 'brand', modelName: 'model' },
    ExpoLocalization: {
      getCalendars: () => give([{ firstWeekday: 2, uses24hourClock: true, timeZone: 'Europe/Berlin' }]),
      getLocales: () => give([]),
    },
    ExpoSharing: { getSharedPayloads: () => give([]), clearSharedPayloads() {} },
    ExpoClipboard: { setStringAsync: async () => true },
    ExpoQuickActions: { initial: null, setItems: async () => {}, isSupported: async () => true },
    ExpoFetchModule: { NativeRequest: SharedObject, NativeResponse: SharedObject },
    FileSystem: createFileSystem(disk),
    ExpoSQLite: createSqlite(engine, disk),
  };
  return {
    EventEmitter,
    SharedObject,
    NativeModule: EventEmitter,
    SharedRef: SharedObject,
    // Each module also sends events.
    modules: Object.fromEntries(
      Object.entries(modules).map(([name, module]) => [name, Object.assign(new EventEmitter(), module)]),
    ),
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    reloadAppAsync: async () => {},
  };
}
