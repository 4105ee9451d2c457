// Runs in a blank page of the app's origin: another client of the same embedded service, without screens.
import { openDeviceStorage } from '@/platform/documents/embedded';
import { MAX_BATCH_SIZE } from '@/platform/documents/types';
import { createEmbeddedService } from '@/platform/embeddedService';
import { newAccountDocuments } from '@/start/newAccount';

const { app, documents } = createEmbeddedService({
  documentStorage: openDeviceStorage('zentimo-documents'),
  accountStorage: openDeviceStorage('zentimo-accounts'),
  newAccountDocuments,
});
const accounts = app.auth();

const client = {
  async signIn(email: string, password: string): Promise<string> {
    const isSignedIn = await new Promise((resolve) => accounts.onAuthStateChanged(resolve));
    if (!isSignedIn) await accounts.signInWithEmailAndPassword(email, password);
    return accounts.currentUser?.uid ?? '';
  },

  /** Takes JSON, which crosses into a page far faster than objects. Null deletes. */
  async write(how: 'set' | 'update', json: string): Promise<void> {
    const entries = Object.entries<object | null>(JSON.parse(json));
    const made = { userId: accounts.currentUser?.uid, createdAt: documents.now() };
    for (let start = 0; start < entries.length; start += MAX_BATCH_SIZE) {
      const batch = documents.batch();
      for (const [path, fields] of entries.slice(start, start + MAX_BATCH_SIZE)) {
        if (!fields) batch.delete(path);
        else batch[how](path, { ...fields, ...(how === 'set' && made), updatedAt: Date.now() });
      }
      await batch.commit();
    }
  },

  async read(collection: string): Promise<string> {
    const found = await documents.readQuery({
      collection,
      where: [['userId', '==', accounts.currentUser?.uid ?? '']],
    });
    return JSON.stringify(found.documents.map(({ id, data }) => ({ ...data, id })));
  },
};

declare global {
  var secondTab: typeof client;
}
globalThis.secondTab = client;
