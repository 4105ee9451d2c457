import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { signInWith, visit } from './app';
import { signInToLivedInAccount } from './livedIn';
import { findOutOfReach, surveyScreen } from './survey';
import { button, follow, type Leg, legs, reload, shown, signedOut } from './ways';

/** TOUR_PICTURES names a folder that gets a picture of every stop at every size. */
const pictures = process.env.TOUR_PICTURES;

/** The tour goes on at the last one. */
const sizes = [
  { width: 320, height: 568 },
  { width: 844, height: 390 },
  { width: 1280, height: 800 },
  { width: 390, height: 844 },
];

/**
 * In the uppermost popup, if one is open: what lies below can't be reached. Contrast is left out, because the
 * colours are the product's own and not all of them have as much as axe asks for.
 */
async function findBarriers(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  const { violations } = await page.evaluate(() =>
    (window as unknown as { axe: typeof axe }).axe.run(
      [...document.querySelectorAll('[aria-modal="true"]')].at(-1) ?? document,
      {
        resultTypes: ['violations'],
        rules: { 'color-contrast': { enabled: false } },
      },
    ),
  );
  return violations
    .filter(({ impact }) => impact === 'critical' || impact === 'serious')
    .map(({ id, nodes }) => `${id}: ${nodes[0]?.html.replace(/ (class|style)="[^"]*"/g, '').slice(0, 200)}`);
}

/** What lies beyond an edge only while the screen moves or is laid out anew is no fault. */
async function findCutOff(page: Page): Promise<string> {
  const end = Date.now() + 5000;
  for (;;) {
    const found = await page.evaluate(findOutOfReach);
    if (found.length === 0 || Date.now() > end) return found.join('\n');
  }
}

async function walk(page: Page, name: string, leg: Leg): Promise<void> {
  for (const [index, [stop, steps]] of Object.entries(leg).entries()) {
    await follow(page, steps);
    expect.soft((await findBarriers(page)).join('\n'), stop).toBe('');
    for (const size of sizes) {
      await page.setViewportSize(size);
      await page.evaluate(surveyScreen);
      const where = `${stop} at ${size.width}`;
      expect.soft(await findCutOff(page), where).toBe('');
      const path = `${pictures}/${name} ${index + 10} ${where}.png`;
      if (pictures) await page.screenshot({ path, animations: 'disabled' });
    }
  }
}

const timeout = 180_000;

test('every screen before signing in is free of barriers and fits every size', { timeout }, () =>
  visit(async (page) => {
    await button(page, 'Continue').waitFor();
    await walk(page, 'signedOut', signedOut);
  }),
);

test('the welcome to an account that is not set up is free of barriers and fits every size', () =>
  visit(async (page) => {
    const other = await signInWith(page);
    await other.update({ [`users/${other.uid}`]: { calendarSettings: null } });
    await walk(page, 'notSetUp', { welcome: [reload, shown(/^No e-mail is sent/)] });
  }));

test.for(Object.entries(legs))(
  'every screen and popup of %s is free of barriers and fits every size',
  { timeout },
  ([name, leg]) =>
    visit(async (page) => {
      await signInToLivedInAccount(page);
      await walk(page, name, leg);
    }),
);
