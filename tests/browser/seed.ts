import { join } from 'node:path';
import type { BrowserContext } from 'playwright-core';
import { build } from 'vite';
import type { Task } from '@/core/documents';
import type { StoredDocuments } from '@/core/store/state';
import type {} from './secondTab';

type ByPath = Readonly<Record<string, object | null>>;
/** Without a parent a task stands at the top of the outline, and without a name its id is its name. */
export type TaskSeed = Partial<Task> & Pick<Task, 'id'>;

let bundle: Promise<string> | undefined;

async function buildSecondTab(): Promise<string> {
  const result = await build({
    configFile: false,
    logLevel: 'error',
    resolve: { alias: [{ find: /^@\//, replacement: `${join(process.cwd(), 'src')}/` }] },
    define: { __DEV__: 'false', 'process.env': '{}' },
    build: {
      write: false,
      minify: false,
      lib: { entry: 'tests/browser/secondTab.ts', formats: ['iife'], name: 'secondTabBundle' },
    },
  });
  const [first] = [result].flat();
  if (!first || !('output' in first)) throw new Error('The second tab could not be built.');
  return first.output[0].code;
}

/** The documents of tasks that are given parents first, in the order of the outline. */
function placeTasks(seeds: readonly TaskSeed[], uid: string): ByPath {
  const root: TaskSeed = { id: `${uid}Root`, name: 'Outline', ancestors: [] };
  const inbox: TaskSeed = { id: `${uid}Inbox`, name: 'Inbox', ancestors: [root.id] };
  const placed = new Map([
    [root.id, { ...root, key: '' }],
    [inbox.id, { ...inbox, key: '9999999' }],
  ]);
  const parentIds = new Set(seeds.map(({ parent }) => parent));
  return Object.fromEntries(
    seeds.map(({ id, ...fields }, index) => {
      const parent = placed.get(fields.parent ?? root.id);
      if (!parent) throw new Error(`The parent of ${id} must come before it.`);
      const order = (index + 1) * 400;
      const task = {
        name: id,
        completed: false,
        completedAt: null,
        priority: 2 * 10 ** 13 + order,
        priorityUpdatedAt: Date.now(),
        parent: parent.id,
        parentName: parent.name,
        ancestors: [...(parent.ancestors ?? []), parent.id],
        order,
        parentTreeOrder: parent.key,
        isParent: parentIds.has(id),
        zentConfig: {},
        ...fields,
      };
      placed.set(id, { ...task, id, key: parent.key + String(order).padStart(7, '0') });
      return [`tasks/${id}`, task];
    }),
  );
}

/**
 * Another client of the account, beside the app: it fills the account, changes it while the app is open and
 * reads it back. It signs in by itself, and then an app that opens later is signed in too.
 */
export async function openSecondTab(context: BrowserContext, address: string) {
  bundle ??= buildSecondTab();
  const tab = await context.newPage();
  await tab.route('**/blank', (route) =>
    route.fulfill({ contentType: 'text/html', body: '<title>blank</title>' }),
  );
  await tab.goto(`${address}/blank`);
  await tab.addScriptTag({ content: await bundle });
  const uid = await tab.evaluate(() => secondTab.signIn('ada@example.com', 'correct horse'));
  const write = (how: 'set' | 'update') => (documents: ByPath) =>
    tab.evaluate(([how, json]) => secondTab.write(how, json), [how, JSON.stringify(documents)] as const);
  return {
    uid,
    rootId: `${uid}Root`,
    inboxId: `${uid}Inbox`,
    /** Stores documents by path, such as "plans/p1", as the account's own. Null deletes one. */
    put: write('set'),
    /** Changes only the named fields. */
    update: write('update'),
    putTasks: (seeds: readonly TaskSeed[]) => write('set')(placeTasks(seeds, uid)),
    read: async <Name extends keyof StoredDocuments>(collection: Name): Promise<StoredDocuments[Name][]> =>
      JSON.parse(await tab.evaluate((name) => secondTab.read(name), collection)),
    close: () => tab.close(),
  };
}

export type SecondTab = Awaited<ReturnType<typeof openSecondTab>>;
