/*
 * Checks where an appointment ends up when another client has moved its calendar block but left
 * its plan as it was. Operations of this client then meet the contradiction, and afterwards the
 * plans and the blocks of the task must agree. One tab serves all the tests, so each adds tasks of
 * its own and looks at nothing but those.
 */
import { type CommandTab, startCommandTab, today } from '@tests/support/commands';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { CalendarEvent } from '@/core/documents';
import { updateSelectedData } from '@/core/uiState/actions';
import { reschedule } from '@/operations/schedule';
import { batchUpdateSelectedItems, getDetailSnippetDataInMultiSelect } from '@/operations/selection';
import { prepareDataForPartialComplete, savePartialCompleteData } from '@/operations/sessions';
import { assignBudgetToNode, setTrash, updateTaskWithSubTree } from '@/operations/tasks';
import { indexOf } from '@/queries/index/sharedIndex';
import { addNewEvent } from '@/services/partialCompletion/edit';

let tab: CommandTab;
beforeAll(async () => {
  tab = await startCommandTab();
});
afterAll(() => void vi.useRealTimers());

/** On a day of June at 10 o'clock, for as many hours. */
const at = (day: number, hours = 1) => {
  // at(9, 2) runs from 2026-06-09T10:00:00 to 2026-06-09T12:00:00. The end stays within the day
  // for up to 13 hours.
  const date = `2026-06-${String(day).padStart(2, '0')}`;
  return { start: `${date}T10:00:00`, end: `${date}T${10 + hours}:00:00` };
};
const add = (day: number, hours?: number) =>
  tab.add('Dentist', tab.rootId, { planActionTypes: ['HAS_FIXED_PLAN'], ...at(day, hours) });
const getBlocks = (id: string) => indexOf(tab.getState()).eventsOf(id);

/** By a client that leaves the plan where it is. */
async function moveElsewhere(id: string, times: Partial<CalendarEvent>, isCopied = false) {
  const [block] = getBlocks(id);
  const { id: blockId = '', ...fields } = block ?? {};
  // Either the block itself is overwritten, or a second one is put beside it under an id ending in
  // -left. The task then has two blocks for one plan.
  const path = isCopied ? `events/${blockId}-left` : `events/${blockId}`;
  await tab.put({ [path]: { ...fields, ...times, pinned: true } });
}

test.each([
  { name: 'stays on the new day for which it has a block', moved: 8, planned: 15, isCopied: true, found: 15 },
  { name: 'stays on its new day weeks later, and gets its block back', moved: 1, planned: 20, found: 20 },
  { name: 'goes to the day before, which has passed meanwhile', moved: 9, planned: 11, found: 9 },
  { name: 'goes to a later day', moved: 18, planned: 15, isCopied: true, found: 18 },
])(
  'an appointment that another client has moved $name',
  async ({ moved, planned, isCopied, found }) => {
    const rename = (id: string) => updateTaskWithSubTree(id, { name: 'Dentist Dr. Li' });
    // The outcome must not depend on whether the edit or the scheduling comes first.
    for (const steps of [
      [rename, reschedule],
      [reschedule, rename],
    ]) {
      const id = await add(planned);
      await moveElsewhere(id, at(moved), isCopied);
      for (const step of steps) await tab.run<unknown>(step(id));
      // Arrays must also match in length here, so a second plan or a leftover block fails the
      // test.
      expect(tab.plansOf(id)).toMatchObject([at(found)]);
      expect(getBlocks(id)).toMatchObject([at(found)]);
    }
  },
  20_000,
);

test('an appointment that was moved lasts as long as it is set to for several, and stays there', async () => {
  const ids = [await add(12), await tab.add('Call')];
  await moveElsewhere(ids[0] ?? '', at(13));
  for (const [zone, hours] of [
    [null, 2],
    ['zone', 3],
  ] as const) {
    // The selection holds the tasks as they are now, so it is taken anew in the second round.
    tab.dispatch(updateSelectedData(ids.map(tab.task)));
    // shared stands for the whole selection: changes are made to it first, and
    // batchUpdateSelectedItems carries them over to the tasks.
    const shared = await tab.run(getDetailSnippetDataInMultiSelect());
    if (zone) await tab.run(assignBudgetToNode(shared, [{ id: zone }]));
    // The time is in minutes: 2 hours are 120, and the appointment must then last from 10:00 to
    // 12:00 on the 13th, where the other client had put it.
    await tab.run(updateTaskWithSubTree(shared, { duration: { remainingTime: 60 * hours } }));
    await tab.run(batchUpdateSelectedItems(shared));
    expect([...tab.plansOf(ids[0] ?? ''), ...getBlocks(ids[0] ?? '')]).toMatchObject([
      at(13, hours),
      at(13, hours),
    ]);
  }
});

test('an appointment of which an hour is done ahead comes back from the trash with the rest', async () => {
  const id = await add(12, 2);
  const data = tab.dispatch(prepareDataForPartialComplete(id));
  const done = data && addNewEvent(`${today}T06:00:00`, `${today}T07:00:00`, data);
  if (done) await tab.run(savePartialCompleteData(done));
  for (const isTrashed of [true, false]) {
    await tab.run(setTrash([id], isTrashed));
    await tab.run(reschedule());
  }
  // The hour done ahead has a completed block, which the filter leaves out. What remains must be
  // the appointment with both its hours, not one.
  expect(getBlocks(id).filter(({ completed }) => !completed)).toMatchObject([at(12, 2)]);
}, 20_000);
