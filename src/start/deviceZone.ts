import { recordOfDocument } from '@/core/arrival/takeIn';
import type { User } from '@/core/documents';
import { collections } from '@/core/shared/collections';
import type { Service } from '@/platform/types';

const { USERS } = collections;

/** The device's time zone, where the user's settings name another. */
export function getNewZone(user: User | undefined): string | undefined {
  const { timeZone } = new Intl.DateTimeFormat().resolvedOptions();
  const known = user?.calendarSettings?.timezone;
  return known && known !== timeZone ? timeZone : undefined;
}

/** Brings the signed-in user's settings into the device's time zone, as a server does that hears from its clients. */
export async function followDeviceZone({ app, documents }: Service): Promise<void> {
  const { uid } = app.auth().currentUser ?? {};
  if (!uid) return;
  const { id, data } = await documents.readDocument(`${USERS}/${uid}`);
  const timezone = data && getNewZone(recordOfDocument(USERS, { id, data }));
  if (!timezone) return;
  const fields = { 'calendarSettings.timezone': timezone, updatedAt: Date.now() };
  await documents.batch().update(`${USERS}/${uid}`, fields).commit();
}
