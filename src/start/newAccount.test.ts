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
  const [inbox, root] = tasks.documents;
  expect(root).toMatchObject({ id: user?.rootNode, data: { isRoot: true, ancestors: [] } });
  expect(String(root?.data.priority)).toMatch(/^2\d{13}$/);
  expect(inbox).toMatchObject({
    id: user?.inboxNode,
    data: { isInbox: true, parent: root?.id, ancestors: [root?.id], priority: root?.data.priority },
  });

  const timeMaps = await documents.readQuery({ collection: 'timemaps', where: [mine] });
  expect(timeMaps.documents).toHaveLength(1);
  expect(timeMaps.documents[0]?.data).toMatchObject({
    defaultTimeMap: true,
    templates: [{ sun: '0'.repeat(288), mon: `${'0'.repeat(108)}${'1'.repeat(96)}${'0'.repeat(84)}` }],
  });
});
