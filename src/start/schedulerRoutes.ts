import { type Collected, recordsOfDocuments } from '@/core/arrival/takeIn';
import { setStartOfTheWeek } from '@/core/dates';
import { collections } from '@/core/shared/collections';
import type { UserDocuments, Worked } from '@/platform/documents/embedded/types';
import { isDatabaseError } from '@/platform/documents/errors';
import { newDocumentId } from '@/platform/documents/paths';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import type { Route, Routes } from '@/platform/server/embeddedRoutes';
import { checkCycles, type Sources, schedule } from '@/scheduler';
import { getNewZone } from './deviceZone';

const { USERS, TASKS, PLANS, EVENTS, TIME_MAPS } = collections;

/** Checked as for every other reader, so that one odd document can't break a run. */
const read = <Name extends keyof Collected>(documents: UserDocuments, collection: Name) =>
  recordsOfDocuments(collection, documents.get(collection) ?? []);

/** Answers once the writes are stored. Requests of several tabs follow one another, so none is turned away. */
const inTransaction = (
  needed: readonly string[],
  work: (documents: UserDocuments, sources: Sources) => Worked & { readonly data: object },
): Route => ({
  async answer({ userId, documents }) {
    try {
      const { data } = await documents.transact(userId ?? '', needed, (found) =>
        work(found, { now: timestampFromMillis(Date.now()), newId: newDocumentId }),
      );
      return { status: 200, data };
    } catch (error) {
      // A full device, for instance: the user can do something about that.
      if (isDatabaseError(error) && error.code === 'unavailable') throw error;
      console.error('The scheduler failed.', error);
      return { status: 500, data: { message: 'Internal server error' } };
    }
  },
});

/** What the embedded service answers in place of the scheduling server. */
export const schedulerRoutes = {
  'POST /scheduler/reschedule': inTransaction(
    [USERS, TASKS, PLANS, EVENTS, TIME_MAPS],
    (documents, sources) => {
      const [user] = read(documents, USERS);
      if (!user) throw new Error('The account has no user document.');
      // The app may not have heard yet that the device has come to another zone.
      const timezone = getNewZone(user);
      if (timezone) setStartOfTheWeek({ ...user.calendarSettings, timezone });
      const account = {
        user,
        tasks: read(documents, TASKS),
        plans: read(documents, PLANS),
        events: read(documents, EVENTS),
        timeMaps: read(documents, TIME_MAPS),
      };
      const { writes } = schedule(account, sources);
      const fields = { 'calendarSettings.timezone': timezone };
      const path = `${USERS}/${user.id}`;
      return { writes: timezone ? [...writes, { type: 'update', path, fields }] : writes, data: {} };
    },
  ),
  'POST /data/validate/tasks': inTransaction([TASKS], (documents, sources) => {
    const { writes, cycles } = checkCycles({ tasks: read(documents, TASKS) }, sources);
    return { writes, data: { cycles } };
  }),
} satisfies Routes;

export type SchedulerRequest = keyof typeof schedulerRoutes;
