import { openSecondTab } from '@tests/browser/seed';
import type { BrowserContext, Page } from 'playwright-core';
import { type Account, inboxId, rootId } from '../account';
import { installProbe } from './probe';

export const phone = { viewport: { width: 412, height: 915 }, timezoneId: 'Europe/Berlin' };

/** Signs a browser profile in to an account with these documents, and leaves every parent open. */
export async function fillDevice(context: BrowserContext, address: string, account: Account): Promise<void> {
  const other = await openSecondTab(context, address);
  const { tasks, plans, events, tags, past } = account;
  const all = {
    tags,
    plans,
    events: [...events, ...past.events],
    tasks: [...tasks, ...past.tasks],
  };
  // The account that signing in has made brings its own root and inbox.
  const own = new Map([
    [rootId, other.rootId],
    [inboxId, other.inboxId],
  ]);
  /** Real ids have 20 characters. */
  const withRealIds = <Value>(value: Value): Value =>
    JSON.parse(JSON.stringify(value), (_, text) =>
      typeof text === 'string' && /^(task|plan|event|tag)\d+$/.test(text)
        ? text.padEnd(20, 'x')
        : (own.get(text) ?? text),
    );
  for (const [collection, documents] of Object.entries(all)) {
    const added = withRealIds(
      documents.filter(({ id, data }) => !own.has(id) && !(collection === 'plans' && data.taskId === rootId)),
    );
    await other.put(Object.fromEntries(added.map(({ id, data }) => [`${collection}/${id}`, data])));
  }
  await other.close();

  const parentIds = withRealIds(tasks.filter(({ data }) => data.isParent).map(({ id }) => id));
  const blank = await openBlankPage(context, address);
  await blank.evaluate((ids) => {
    const expanded = Object.fromEntries(ids.map((id) => [id, id]));
    localStorage.setItem('zentimo/root', JSON.stringify({ taskTreeReducer: { expanded } }));
  }, parentIds);
  await blank.close();
}

/** A page of the app's origin without the app. */
export async function openBlankPage(context: BrowserContext, address: string): Promise<Page> {
  const page = await context.newPage();
  await page.route('**/blank', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto(`${address}/blank`);
  return page;
}

/** Opens the app in a new tab; `time` is the milliseconds until its list was painted. */
export async function openApp(context: BrowserContext, address: string) {
  const page = await context.newPage();
  await page.addInitScript(installProbe);
  await page.goto(address);
  return { page, time: await page.evaluate(() => probe.opened) };
}

/** The yardstick R in milliseconds. The page goes on holding what it has parsed. */
export function readRecords(blank: Page): Promise<number> {
  return blank.evaluate(async () => {
    const answerOf = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const start = performance.now();
    const database = await answerOf(indexedDB.open('zentimo-documents'));
    const records = await answerOf(database.transaction('records').objectStore('records').getAll());
    Object.assign(window, { parsed: records.map(({ value }) => JSON.parse(value)) });
    return performance.now() - start;
  });
}
