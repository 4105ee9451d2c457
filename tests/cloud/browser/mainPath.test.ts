import { expect, test } from 'vitest';
import { newAccountDocuments } from '@/start/newAccount';
import { addTask, openDrawer, openSection, rowOf, signIn, visit } from '../../browser/app';
import { openServerAccess } from '../access';
import { accountsPort, firestorePort, project } from './settings.mjs';

const documents = openServerAccess(project, `127.0.0.1:${firestorePort}`);
const password = 'correct horse';

/** As the web app leaves it, where accounts are set up. */
async function createAccount(email: string): Promise<string> {
  const url = `http://127.0.0.1:${accountsPort}/identitytoolkit.googleapis.com/v1/accounts:signUp?key=demo`;
  const body = JSON.stringify({ email, password, returnSecureToken: true });
  const answer = await fetch(url, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body });
  const { localId } = await answer.json();
  const batch = documents.batch();
  for (const [path, fields] of Object.entries(newAccountDocuments(localId, email))) batch.set(path, fields);
  await batch.commit();
  return localId;
}

test('sign in, add, schedule, go offline and back, and leave the device to somebody else', async () => {
  const [ada] = await Promise.all(['ada@example.com', 'bob@example.com'].map(createAccount));
  const getNames = async () => {
    const found = await documents.readQuery({ collection: 'tasks', where: [['userId', '==', ada ?? '']] });
    return found.documents.map(({ data }) => data.name);
  };
  await visit(async (page, _requests, errors) => {
    await signIn(page, 'ada@example.com', password);
    await openDrawer(page);
    await page.keyboard.press('Escape');
    await addTask(page, 'Paint the fence today 1h');
    await rowOf(page, 'Paint the fence').waitFor();

    await openSection(page, 'Today');
    await page.getByRole('button', { name: 'Update Schedule' }).click();
    await rowOf(page, 'Paint the fence').waitFor();

    await openSection(page, 'Outline');
    await page.context().setOffline(true);
    await addTask(page, 'Sweep the yard');
    await rowOf(page, 'Sweep the yard').waitFor();
    expect(await getNames()).not.toContain('Sweep the yard');
    await page.context().setOffline(false);
    await expect.poll(getNames, { timeout: 30_000 }).toContain('Sweep the yard');

    await openSection(page, 'Sign Out');
    await signIn(page, 'bob@example.com', password);
    await openDrawer(page);
    await page.keyboard.press('Escape');
    expect(await page.getByText('Sweep the yard').count()).toBe(0);
    // The browser reports each request that fails while it is offline.
    errors.splice(
      0,
      errors.length,
      ...errors.filter((error) => !error.includes('ERR_INTERNET_DISCONNECTED')),
    );
  });
});

test('what the device has shows at once, though the cloud is silent', async () => {
  await createAccount('eve@example.com');
  await visit(async (page, _requests, errors) => {
    await signIn(page, 'eve@example.com', password);
    await addTask(page, 'Paint the fence');
    await rowOf(page, 'Paint the fence').waitFor();
    // Google's scripts lie elsewhere still.
    await page.route(/127\.0\.0\.1|google(apis)?\.com/, () => {});
    await page.reload();
    await rowOf(page, 'Paint the fence').waitFor({ timeout: 8000 });
    // The client says that it goes on without the cloud.
    errors.splice(0, errors.length, ...errors.filter((error) => !error.includes('@firebase/firestore')));
  });
});
