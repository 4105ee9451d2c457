/*
 * Signs in to an embedded service that lives in memory and reads back the documents a new account
 * begins with. The user document comes first, and its node ids are then compared with the tasks
 * found. Labels are read through the same owner condition.
 */
import { expect, test } from 'vitest';
import { createMemoryStorage } from '@/platform/documents/embedded/memoryStorage';
import { createEmbeddedService } from '@/platform/embeddedService';
import { newAccountDocuments } from './newAccount';

test('a new account has all that the screens stand on', async () => {
  const { app, documents } = createEmbeddedService({
    documentStorage: createMemoryStorage(),
    accountStorage: createMemoryStorage(),
    newAccountDocuments,
  });
  const { uid } = (await app.auth().signInWithEmailAndPassword('ann@example.com', 'a')).user;
  const { data: user } = await documents.readDocument(`users/${uid}`);
  expect(user).toMatchObject({
    email: 'ann@example.com',
    calendarSettings: { timezone: 'Europe/Berlin', dateFormat: expect.any(String) },
    schedulingPrefs: { defaultPriorityLevel: 2 },
    priorityLevels: [{ isDefault: false }, { isDefault: true, priorityLevel: 2 }, { isDefault: false }],
  });

  // The conditions under which the app's listeners ask.
  const mine = ['userId', '==', uid] as const;
  const tasks = await documents.readQuery({ collection: 'tasks', where: [mine, ['completed', '==', false]] });
  // The ids end in Inbox and Root, so the order expected here is that of the ids;
  // newAccountDocuments lists the root first.
  const [inbox, root] = tasks.documents;
  expect(root).toMatchObject({ id: user?.rootNode, data: { isRoot: true, ancestors: [] } });
  // Level 2 times 10^13 plus the time in milliseconds: at 1700000000000 that gives 21700000000000,
  // a 2 and thirteen digits.
  expect(String(root?.data.priority)).toMatch(/^2\d{13}$/);
  expect(inbox).toMatchObject({
    id: user?.inboxNode,
    data: { isInbox: true, parent: root?.id, ancestors: [root?.id], priority: root?.data.priority },
  });

  const read = async (collection: string) =>
    (await documents.readQuery({ collection, where: [mine] })).documents.map(({ data }) => data);
  const labels = await Promise.all(['timemaps', 'budgets', 'tags'].map(read));
  expect(labels.map((list) => list.map(({ name }) => name))).toEqual([
    ['Any time', 'Evenings', 'Weekends', 'Working hours'],
    ['Personal', 'Work'],
    ['Call', 'Errand', 'Focus'],
  ]);
  // Twelve characters make an hour: 84 are the seven before 07:00, 192 the sixteen until 23:00,
  // and 12 the last one, 288 together.
  const day = `${'0'.repeat(84)}${'1'.repeat(192)}${'0'.repeat(12)}`;
  // Budgets and tags have no such field and drop out. The array must match in length, so a second
  // default would fail.
  expect(labels.flat().filter(({ defaultTimeMap }) => defaultTimeMap)).toMatchObject([
    { name: 'Any time', templates: [{ sun: day, mon: day }] },
  ]);
});
