/*
 * Attaches, opens and removes files through the operations, while documents written directly to
 * the service stand for changes made elsewhere. A task lists its attachments in its document;
 * files still being stored are listed in ShareCodeValues until adding them has ended. Changes come
 * back to the store through listeners, so the tests wait for them there.
 */
import { startTestTab, type TestTab } from '@tests/support/tab';
import { beforeEach, expect, test, vi } from 'vitest';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { signIn, signOut } from '@/operations/account';
import { addAttachment, getAttachmentDownloadUrl, removeAttachment } from '@/operations/tasks';

let tab: TestTab;
beforeEach(async () => {
  tab = await startTestTab();
});

const getAttachments = (id = 't') => tab.store.getState().firestore.data.tasks?.[id]?.attachments ?? [];
const seen = (count: number) => vi.waitFor(() => expect(getAttachments()).toHaveLength(count));
const fileOf = (text: string, name: string) => new File([text], name, { type: 'text/plain' });

async function store(documents: Record<string, object>) {
  const batch = tab.service.documents.batch();
  const common = { userId: tab.uid, completed: false, ancestors: [] };
  for (const [path, fields] of Object.entries(documents)) batch.set(path, { ...common, ...fields });
  await batch.commit();
}

test('what arrived is listed beside what was attached meanwhile, though another file failed', async () => {
  await store({ 'tasks/t': {} });
  await vi.waitFor(() => expect(tab.store.getState().firestore.data.tasks?.t).toBeDefined());
  // Fails when its content is read, after it has already been listed as in progress.
  const unreadable = Object.assign(fileOf('', 'b.txt'), { arrayBuffer: () => Promise.reject(new Error()) });
  const files = [fileOf('one', 'a.txt'), unreadable, fileOf('two', 'a.txt'), fileOf('', '')];
  const adding = tab.store.dispatch(addAttachment('t', files));
  // Checked before anything is awaited: the three named files are listed at once, and the one with
  // neither name nor content is left out.
  expect(ShareCodeValues.inProgressAttachments.t?.map(({ name }) => name)).toEqual([
    'a.txt',
    'b.txt',
    'a.txt',
  ]);
  // Arrives while the files are being added. Three attachments must result: this one and the two
  // readable files.
  await store({ 'tasks/t': { attachments: [{ link: 'elsewhere', host: 'DROPBOX' }] } });
  await adding;
  await seen(3);
  expect(ShareCodeValues.inProgressAttachments).toEqual({});

  const open = (place: number) => tab.store.dispatch(getAttachmentDownloadUrl('t', getAttachments()[place]));
  const urls = await Promise.all([open(0), open(1), open(2)]);
  // The entry hosted elsewhere yields an empty address. The two files called a.txt keep their own
  // contents despite the shared name.
  expect(urls).toEqual([
    '',
    `data:text/plain;base64,${btoa('one')}`,
    `data:text/plain;base64,${btoa('two')}`,
  ]);
});

test('a file goes with the last task that lists it, and nobody else gets at it', async () => {
  await store({ 'tasks/t': {} });
  await vi.waitFor(() => expect(tab.store.getState().firestore.data.tasks?.t).toBeDefined());
  await tab.store.dispatch(addAttachment('t', [fileOf('one', 'a.txt')]));
  await seen(1);
  const [attachment = {}] = getAttachments();
  const files = tab.service.app.files();
  const deleteFile = vi.spyOn(files, 'delete');
  const { link = '' } = attachment;
  // A second task now lists the same link, so removing it from the first must leave the file in
  // place.
  await store({ 'tasks/copy': { attachments: [attachment] } });
  await vi.waitFor(() => expect(getAttachments('copy')).toHaveLength(1));

  tab.store.dispatch(removeAttachment('t', attachment));
  await seen(0);
  tab.store.dispatch(removeAttachment('copy', attachment));
  await vi.waitFor(() => expect(files.getDownloadUrl(link)).rejects.toThrow('There is no such file.'));
  // One deletion for two removals: the first removal did not touch the file.
  expect(deleteFile).toHaveBeenCalledTimes(1);

  await tab.store.dispatch(signOut());
  await tab.store.dispatch(signIn({ email: 'bob@example.com', password: 'b' }));
  // The file is already deleted, yet Bob is told that it belongs to somebody else and not that it
  // is missing.
  await expect(files.getDownloadUrl(link)).rejects.toThrow('This file belongs to somebody else.');
});
