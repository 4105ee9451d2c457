// The way to every screen and popup. Those of `legs` begin in the lived-in account.
import type { Page } from 'playwright-core';
import { hold, openDrawer, openSection, rowOf, swipeRow } from './app';
import { surveyScreen } from './survey';

/** The name of a button to press, or something else to do. */
type Step = string | RegExp | ((page: Page) => Promise<unknown>);
/** Each stop with the steps that lead there from the stop before. */
export type Leg = Readonly<Record<string, readonly Step[]>>;

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last();
const back: Step = (page) => page.keyboard.press('Escape');
const section =
  (name: string): Step =>
  (page) =>
    openSection(page, name);
const row =
  (name: string): Step =>
  (page) =>
    rowOf(page, name).getByText(name, { exact: true }).tap();
const text =
  (words: string): Step =>
  (page) =>
    page.getByText(words, { exact: true }).last().tap();
const radio =
  (name: string): Step =>
  (page) =>
    page.getByRole('radio', { name }).tap();
export const shown =
  (words: RegExp): Step =>
  (page) =>
    page.getByText(words).waitFor();
const held =
  (name: string): Step =>
  (page) =>
    hold(button(page, name));
const fill =
  (placeholder: string, typed: string): Step =>
  (page) =>
    page.getByPlaceholder(placeholder).fill(typed);
export const reload: Step = (page) => page.reload();
const overlayGone: Step = (page) => page.getByRole('dialog').waitFor({ state: 'detached' });

export const signedOut: Leg = {
  welcome: [],
  'ways to sign in': ['I ALREADY HAVE A ZENTIMO ACCOUNT'],
  address: ['Sign in with email'],
  password: [fill('Your Email Address', 'ada@example.com'), 'Continue With Email'],
  description: [reload, 'Continue'],
  'way to an account': ['Continue'],
};

export const legs: Readonly<Record<string, Leg>> = {
  lists: {
    outline: ['Subtasks of Trip'],
    'quick filter': ['Filter'],
    selection: [back, (page) => swipeRow(page, 'Paint', 'right'), shown(/^1 items selected/), row('Call')],
    'edit selection': ['Edit selected tasks'],
    zoomed: [
      back,
      (page) => swipeRow(page, 'Trip', 'left'),
      (page) => rowOf(page, 'Jog').waitFor({ state: 'hidden' }),
    ],
    header: ['Show header'],
    drawer: [openDrawer, 'Favorites', 'Filters'],
    'saved filter': ['Chores'],
    inbox: [section('Inbox')],
    trash: [section('Deleted tasks')],
    settings: [section('Settings')],
  },
  schedule: {
    'unscheduled today': [section('Today')],
    scheduling: ['Update Schedule'],
    today: [overlayGone],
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
    details: [reload, row('Paint'), 'Edit task', 'More options'],
    colors: ['Add color'],
    tags: [back, 'Add Tags'],
    'time maps': [back, 'Any time'],
    zones: [back, 'No Zone'],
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
    'plan summary': [reload, row('Paint'), 'Edit task', 'Waiting for Update Schedule'],
    defer: ['Defer'],
    plan: [back, 'Edit plan'],
    'plan phrase': [fill('e.g. Next Monday', 'on friday')],
  },
  recurrence: {
    'recurrence summary': [row('Jog'), 'Every day'],
    sessions: ['SESSIONS ...'],
    session: [/^Session .*07/],
    pause: [reload, row('Jog'), 'Every day', 'PAUSE ...'],
    'wizard range': [reload, row('Jog'), 'Every day', 'CHANGE ...', radio('End after')],
    'wizard number': [/^Number of occurrences/],
    'wizard daily': [back, 'Next'],
    'wizard weekly': [/^Frequency/, text('Weekly')],
    'wizard monthly': [/^Frequency/, text('Monthly')],
    'wizard month days': ['Next'],
    'wizard weekdays': ['Back', radio('Repeat on certain weekdays'), 'Next'],
    'wizard yearly': [/^Frequency/, text('Yearly')],
    'wizard periodically': [/^Frequency/, text('Periodically')],
    'wizard times': ['Next'],
  },
  filters: {
    search: ['Search', fill('Search', 'a')],
    criteria: ['More options'],
    'duration range': ['Duration'],
    'relative dates': [back, 'Due Date', 'Relative date range ...'],
    'absolute dates': [back, 'Due Date', 'Absolute date range ...'],
    'save filter': [back, 'SAVE FILTER'],
    alert: [reload, openDrawer, 'Filters', held('Chores'), 'Delete Filter'],
  },
};

export async function follow(page: Page, steps: readonly Step[]): Promise<void> {
  for (const step of steps) {
    await (typeof step === 'function' ? step(page) : button(page, step).tap());
    await page.evaluate(surveyScreen);
  }
}
