import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { rowOf, signInWith, visit } from './app';
import type { SecondTab } from './seed';

const popupOf = (page: Page) => page.getByRole('dialog', { name: 'Note', exact: true });
const editorOf = (page: Page) => page.getByRole('textbox', { name: 'Note', exact: true });
const press = (page: Page, name: string) => popupOf(page).getByRole('button', { name, exact: true }).tap();
const waitForFocus = (page: Page) => editorOf(page).and(page.locator(':focus')).waitFor();

const readNotes = async (other: SecondTab) => (await other.read('taskDetails')).map(({ note }) => note);
const readShortNote = async (other: SecondTab) =>
  (await other.read('tasks')).find(({ id }) => id === 'Trip')?.shortNote;

async function openNote(page: Page) {
  await rowOf(page, 'Trip').getByText('Trip', { exact: true }).tap();
  await page.getByRole('button', { name: 'Edit task' }).tap();
  await page.getByRole('button', { name: 'Add note', exact: true }).tap();
}

test('a note is written, formatted, linked, saved and emptied again', () =>
  visit(async (page) => {
    const other = await signInWith(page, [{ id: 'Trip' }]);
    await openNote(page);
    await press(page, 'Add Note');
    await waitForFocus(page);
    await page.keyboard.type('R&D ');
    await press(page, 'Bold');
    await page.keyboard.type('now');
    await press(page, 'Bold');
    await page.keyboard.press('Enter');
    await press(page, 'Bulleted list');
    await page.keyboard.type('https://a.example ');

    await press(page, 'Insert link');
    const send = page.getByRole('dialog', { name: 'Insert link' }).getByRole('button', { name: 'Save' });
    await page.getByPlaceholder('Insert link title').fill('<Map>');
    expect(await send.isDisabled()).toBe(true);
    await page.getByPlaceholder('Insert url').fill('b.example');
    await send.tap();
    await waitForFocus(page);
    await page.keyboard.type('!');
    await press(page, 'SAVE');

    await popupOf(page).getByRole('link', { name: '<Map>' }).waitFor();
    await expect.poll(() => readShortNote(other)).toBe('R&D now https://a.example <Map>!');
    expect(await readNotes(other)).toEqual([
      '<p>R&amp;D <strong>now</strong></p><ul><li><p><a href="https://a.example" target="_blank">https://a.example</a> ' +
        '<a target="_blank" href="http://b.example">&lt;Map&gt;</a>!</p></li></ul>',
    ]);

    await press(page, 'Edit note');
    await waitForFocus(page);
    await page.keyboard.press('Control+a');
    await page.keyboard.press('Backspace');
    await press(page, 'SAVE');
    await popupOf(page).getByRole('button', { name: 'Add Note' }).waitFor();
    await expect.poll(() => readShortNote(other)).toBeNull();
  }));

test('a pasted text keeps its blank lines', () =>
  visit(async (page) => {
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    const other = await signInWith(page, [{ id: 'Trip' }]);
    await openNote(page);
    await press(page, 'Add Note');
    await waitForFocus(page);
    await page.keyboard.type('To do: ');
    await page.evaluate(() => navigator.clipboard.writeText('pack\r\n\r\n\r\nbook\nleave'));
    await page.keyboard.press('ControlOrMeta+v');
    await press(page, 'SAVE');
    await expect
      .poll(() => readNotes(other))
      .toEqual(['<p>To do: pack</p><p></p><p></p><p>book</p><p>leave</p>']);
  }));

test("another client's note runs nothing, is left alone without a change, and survives one", () =>
  visit(async (page) => {
    const other = await signInWith(page, [{ id: 'Trip' }]);
    const picture = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';
    const note = `<div><a href="notes://x">app</a> <a href="javascript:console.error('ran')">trap</a>
      <img src="${picture}" onload="console.error('ran')"><script>console.error('ran')</script></div>
      <table><tr><td>cell</td></tr></table><ul><li>outer<ol><li>inner</li></ol></li></ul>`;
    await other.put({ 'taskDetails/d1': { taskId: 'Trip', note } });
    await openNote(page);

    await press(page, 'Edit note');
    await waitForFocus(page);
    await page.keyboard.type('dropped');
    await press(page, 'Cancel');
    await page.getByRole('button', { name: 'Yes' }).tap();
    await press(page, 'Edit note');
    await waitForFocus(page);
    await press(page, 'SAVE');
    await press(page, 'Edit note');
    await waitForFocus(page);
    expect(await readNotes(other)).toEqual([note]);

    await page.keyboard.type(' one');
    await other.update({ 'taskDetails/d1': { note: '<p>From elsewhere</p>' } });
    await page.keyboard.type(' two');
    await press(page, 'SAVE');
    await page.keyboard.press('Escape');
    await popupOf(page).waitFor({ state: 'detached' });
    await expect.poll(() => readShortNote(other)).toBe('app trap cell outer inner one two');
    const [saved] = await readNotes(other);
    for (const kept of ['href="notes://x"', picture, '<p>cell</p></td>', '<p>outer</p><ol><li>']) {
      expect(saved).toContain(kept);
    }
    expect(saved).not.toContain('console');
  }));

test('an editor that could not be loaded says so, and is fetched again at the next opening', () =>
  visit(async (page) => {
    // The browser itself reports the failed request there.
    page.removeAllListeners('console');
    const editorCode = /NoteEditor/;
    await page.route(editorCode, (route) => route.abort());
    await signInWith(page, [{ id: 'Trip' }]);
    await openNote(page);
    await popupOf(page).getByText('The editor could not be loaded.').waitFor();
    await press(page, 'Back');

    await page.unroute(editorCode);
    await page.getByRole('button', { name: 'Add note', exact: true }).tap();
    await press(page, 'Add Note');
    await waitForFocus(page);
    await page.keyboard.press('Escape');
    await popupOf(page).waitFor({ state: 'detached' });
  }));
