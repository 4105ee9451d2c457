import { type Browser, chromium, type Page, type Request } from 'playwright-core';
import { afterAll, beforeAll, expect, inject } from 'vitest';

let browser: Browser;
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
});
afterAll(() => browser.close());

export const address = inject('address');

/** Runs a visit on a new device of a phone's size, and fails when the page reports an error. */
export async function visit(steps: (page: Page, requests: readonly Request[]) => Promise<void>, path = '/') {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  page.setDefaultTimeout(15_000);
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(error.message));
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });
  const requests: Request[] = [];
  page.on('requestfinished', (request) => requests.push(request));
  try {
    await page.goto(address + path);
    await steps(page, requests);
    expect(errors).toEqual([]);
  } finally {
    await context.close();
  }
}

export async function enterAddress(page: Page, email: string) {
  await page.getByRole('button', { name: 'I ALREADY HAVE A ZENTIMO ACCOUNT' }).click();
  await page.getByRole('button', { name: 'Sign in with email' }).click();
  await page.getByPlaceholder('Your Email Address').fill(email);
  await page.getByRole('button', { name: 'Continue With Email' }).click();
}

export async function signIn(page: Page, email = 'ada@example.com', password = 'correct horse') {
  await enterAddress(page, email);
  await page.getByPlaceholder('Your Password').fill(password);
  await page.getByRole('button', { name: 'login' }).click();
}

/** Opens the drawer and waits until it lies still. */
export async function openDrawer(page: Page) {
  await page.getByRole('button', { name: 'Open navigation' }).click();
  const item = page.getByRole('button', { name: 'Sign Out' });
  let former = -1;
  await expect
    .poll(async () => {
      const x = (await item.boundingBox())?.x ?? -1;
      const isStill = x === former;
      former = x;
      return isStill;
    })
    .toBe(true);
}

export async function openSection(page: Page, name: string) {
  await openDrawer(page);
  await page.getByRole('button', { name, exact: true }).click();
}
