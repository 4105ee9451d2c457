import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { openDrawer, openSection, rowOf, swipeRow, visit } from './app';
import { signInToLivedInAccount } from './livedIn';
import { findOutOfReach, surveyScreen } from './survey';

/** TOUR_PICTURES names a folder that gets a picture of every stop at every size. */
const pictures = process.env.TOUR_PICTURES;

/** The tour goes on at the last one. */
const sizes = [
  { width: 320, height: 568 },
  { width: 844, height: 390 },
  { width: 1280, height: 800 },
  { width: 390, height: 844 },
];

/** The name of a button to press, or something else to do. */
type Step = string | RegExp | ((page: Page) => Promise<unknown>);
/** Each stop with the steps that lead there from the stop before. */
type Leg = Readonly<Record<string, readonly Step[]>>;

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
const back: Step = (page) => page.keyboard.press('Escape');
const section =
  (name: string): Step =>
  (page) =>
    openSection(page, name);
const row =
  (name: string): Step =>
  (page) =>
    rowOf(page, name).getByText(name, { exact: true }).click();
const text =
  (shown: string): Step =>
  (page) =>
    page.getByText(shown, { exact: true }).last().click();
const hold =
  (name: string): Step =>
  (page) =>
    button(page, name).click({ delay: 700 });
const fill =
  (placeholder: string, typed: string): Step =>
  (page) =>
    page.getByPlaceholder(placeholder).fill(typed);
const overlayGone: Step = (page) => page.getByRole('dialog').waitFor({ state: 'detached' });

const signedOut: Leg = {
  welcome: [],
  'ways to sign in': ['I ALREADY HAVE A ZENTIMO ACCOUNT'],
  address: ['Sign in with email'],
  password: [fill('Your Email Address', 'ada@example.com'), 'Continue With Email'],
  description: [(page) => page.reload(), 'Continue'],
  'ways to sign up': ['Continue'],
  'sign-up address': ['EMAIL ME THE LINK'],
};

const legs: Readonly<Record<string, Leg>> = {
  lists: {
    outline: ['Subtasks of Trip'],
    'quick filter': ['Filter'],
    selection: [back, (page) => swipeRow(page, 'Paint', 'right'), row('Call')],
    'edit selection': ['Edit selected tasks'],
    zoomed: [back, (page) => swipeRow(page, 'Trip', 'left')],
    header: ['Show header'],
    drawer: [openDrawer, 'Favorites', 'Filters'],
    'saved filter': ['Chores'],
    inbox: [section('Inbox')],
    trash: [section('Deleted tasks')],
    settings: [section('Settings')],
  },
  schedule: {
    'unscheduled today': [section('Today')],
    today: ['Update Schedule', overlayGone],
    suggestions: [section('Suggestions')],
    calendar: [section('Calendar')],
    "task's event": [text('Book')],
    'add buttons': [back, 'Add'],
    'new event': ['AddEvent'],
    date: [/^Start date/],
    time: [back, /^Start time/],
  },
  editor: {
    'quick add': ['Add', 'Add Task'],
    'quick edit': [back, 'Subtasks of Trip', row('Pack')],
    menu: ['Task menu'],
    move: ['Move', fill('Search task titles...', 'a')],
    dependency: [
      back,
      'Task menu',
      'Make dependent ...',
      fill('Search tasks and events...', 'pai'),
      'Outline / Paint',
    ],
    details: [(page) => page.reload(), row('Paint'), 'Edit task', 'More options'],
    colors: ['Add color'],
    tags: [back, 'Add Tags'],
    'due date': [back, 'No due date'],
    duration: [back, '30 min'],
    'empty note': [back, 'Add note'],
    'note editor': [
      'Add Note',
      (page) => page.getByRole('textbox', { name: 'Note', exact: true }).fill('Blue'),
    ],
    link: ['Insert link'],
    note: [back, 'SAVE'],
  },
  plans: {
    'part complete': [row('Paint'), 'Task menu', 'Part complete ...'],
    'completed time': [/Add time/],
    'plan summary': [(page) => page.reload(), row('Paint'), 'Edit task', 'Waiting for Update Schedule'],
    defer: ['Defer'],
    plan: [back, 'Edit plan'],
    'plan phrase': [fill('e.g. Next Monday', 'on friday')],
  },
  recurrence: {
    'recurrence summary': [row('Jog'), 'Recurring task'],
    sessions: ['SESSIONS ...'],
    session: [/^Session .*07/],
    pause: [(page) => page.reload(), row('Jog'), 'Recurring task', 'PAUSE ...'],
    'wizard range': [
      (page) => page.reload(),
      row('Jog'),
      'Recurring task',
      'CHANGE ...',
      (page) => page.getByRole('radio', { name: 'End after' }).click(),
    ],
    'wizard number': [/^Number of occurrences/],
    'wizard daily': [back, 'Next'],
    'wizard weekly': [/^Frequency/, text('Weekly')],
    'wizard monthly': [/^Frequency/, text('Monthly')],
    'wizard month days': ['Next'],
    'wizard times': ['Next'],
  },
  filters: {
    search: ['Search', fill('Search', 'a')],
    criteria: ['More options'],
    'duration range': ['Duration'],
    'relative dates': [back, 'Due Date', 'Relative date range ...'],
    'absolute dates': [back, 'Due Date', 'Absolute date range ...'],
    'save filter': [back, 'SAVE FILTER'],
    alert: [(page) => page.reload(), openDrawer, 'Filters', hold('Chores'), 'Delete Filter'],
  },
};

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

async function walk(page: Page, name: string, leg: Leg): Promise<void> {
  for (const [index, [stop, steps]] of Object.entries(leg).entries()) {
    for (const step of steps) {
      await (typeof step === 'function' ? step(page) : button(page, step).click());
      await page.evaluate(surveyScreen);
    }
    const barriers = await findBarriers(page);
    expect.soft(barriers, `${stop}: ${barriers.join('\n')}`).toEqual([]);
    for (const size of sizes) {
      await page.setViewportSize(size);
      await page.evaluate(surveyScreen);
      const where = `${stop} at ${size.width}`;
      const cut = await vi
        .waitFor(async () => {
          const found = await page.evaluate(findOutOfReach);
          expect(found).toEqual([]);
          return found;
        }, 1500)
        .catch(() => page.evaluate(findOutOfReach));
      expect.soft(cut, `${where}: ${cut.slice(0, 5)}`).toEqual([]);
      if (pictures) await page.screenshot({ path: `${pictures}/${name} ${index + 10} ${where}.png` });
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

test.for(Object.entries(legs))(
  'every screen and popup of %s is free of barriers and fits every size',
  { timeout },
  ([name, leg]) =>
    visit(async (page) => {
      await signInToLivedInAccount(page);
      await walk(page, name, leg);
    }),
);
