/*
 * Runs the popup operations against a test store and reads the outcome back through the selectors.
 * The first tests cover this app's own route, where opening and closing start again from the
 * defaults. The later ones cover the other clients' route, where a builder makes a partial entry
 * and `togglePopUp` merges it and works out whether the popup is open.
 */
import { createTestStore } from '@tests/support/store';
import { beforeEach, expect, test } from 'vitest';
import { getPopUpArgs, getPopUpIsOpen } from '@/core/selectors';
import { changePopUp, closeAllPopups, closePopUp, isPopupAlreadyOpen, openPopUp } from './operations';
import {
  geAdvanceFilterPopupValue,
  getDeferPopupValue,
  getEventPopupValue,
  getFullscreenMediaViewerPopupValue,
  getNodeMenuValue,
  getPlanBudgetPopupValue,
  getPlanPopupValue,
  getQuickAddTaskPopupValue,
  getQuickBoardFilterPopupValue,
  getRecurringPopupValue,
  getRescheduleSpinnerPopupValue,
  togglePopUp,
} from './otherClients';
import { popUpDefaults } from './table';

let store = createTestStore();
// A new store for each test, so no popup stays open from the one before.
beforeEach(() => {
  store = createTestStore();
});

test('each opening starts from the defaults, whatever the last one has left', () => {
  const { dispatch, getState } = store;
  // The whole reducer state is kept for comparison, so a change outside the popup's own entry
  // fails the test too.
  const before = getState().applicationReducer;
  const quickAdd = () => getPopUpArgs(getState()).QUICK_ADD_TASK;

  dispatch(openPopUp('QUICK_ADD_TASK', { name: 'Paint', callFromWidget: true }));
  dispatch(changePopUp('QUICK_ADD_TASK', { taskId: 't1' }));
  expect(quickAdd()).toMatchObject({ isOpen: true, taskId: 't1', name: 'Paint', callFromWidget: true });

  // Opened again without being closed first: the name, task and widget flag from above must all be
  // gone.
  dispatch(openPopUp('QUICK_ADD_TASK', { isEditMode: true }));
  const defaults = popUpDefaults.QUICK_ADD_TASK;
  expect(getState().applicationReducer).toEqual({
    ...before,
    popUpArgs: { ...popUpDefaults, QUICK_ADD_TASK: { ...defaults, isOpen: true, isEditMode: true } },
  });

  dispatch(closePopUp('QUICK_ADD_TASK'));
  expect(getState().applicationReducer).toEqual(before);
  // An answer that comes too late neither opens it nor stays for the next opening.
  dispatch(changePopUp('QUICK_ADD_TASK', { taskId: 't1' }));
  expect(getState().applicationReducer).toEqual(before);
});

test('closing all popups also closes those without defaults', () => {
  const { dispatch, getState } = store;
  dispatch(openPopUp('RESCHEDULE_POPUP'));
  // The check is itself an operation, so its answer is what `dispatch` returns.
  expect(dispatch(isPopupAlreadyOpen('RESCHEDULE_POPUP'))).toBe(true);
  dispatch(closeAllPopups());
  expect(getPopUpIsOpen(getState(), 'RESCHEDULE_POPUP')).toBe(false);
});

/**
 * Both elements have an id, which shows that `currentTarget` wins: the expected anchor is
 * `button`, not `label`.
 */
const button = { currentTarget: { id: 'button' }, target: { id: 'label' } };

test.each([
  { value: getQuickAddTaskPopupValue(true), expected: { isOpen: true, name: '' } },
  { value: getQuickAddTaskPopupValue(undefined, null), expected: { taskId: null, name: '' } },
  { value: getEventPopupValue({}), expected: { anchorElId: 'EventPopups' } },
  {
    value: getRecurringPopupValue(null, null, null),
    expected: { anchorElId: undefined, planId: null, taskId: null },
  },
  { value: getPlanPopupValue(button, 't1'), expected: { anchorElId: 'button', taskId: 't1' } },
  // A press on the phone: the elements are numbers, or have no id.
  { value: getPlanPopupValue({ currentTarget: 7, target: { id: '' } }), expected: { anchorElId: undefined } },
  { value: getPlanPopupValue({ id: 'menu' }), expected: { anchorElId: undefined } },
  { value: getNodeMenuValue({ id: 'menu' }), expected: { anchorElId: 'menu' } },
  {
    value: geAdvanceFilterPopupValue(false, null),
    expected: { isOpen: false, filterId: null, filterObjOnly: false },
  },
  { value: getFullscreenMediaViewerPopupValue(), expected: { isMovie: false } },
  {
    value: getPlanBudgetPopupValue({ event: button, planId: null }),
    expected: { anchorElId: 'button', planId: null },
  },
  { value: getQuickBoardFilterPopupValue(null), expected: { anchorEl: undefined } },
])('a popup value carries what was given: $expected', ({ value, expected }) => {
  // Strict, because a key holding undefined differs from a missing key: merged into an entry, the
  // first clears the anchor and the second leaves it.
  expect(value).toStrictEqual(expected);
});

// Each row holds the key, what opens the popup, an opening value and a closing one. For `DEFER`
// the empty anchor becomes the id `DeferPopup` and null clears it. For `PLAN` the anchor is null
// both times, so the task alone decides.
test.each([
  ['DEFER', 'its anchor', getDeferPopupValue({}, 'e1'), getDeferPopupValue(null, null)],
  ['PLAN', 'a task', getPlanPopupValue(null, 't1'), getPlanPopupValue(null, null)],
  [
    'RESCHEDULE_POPUP',
    'its flag',
    getRescheduleSpinnerPopupValue(true),
    getRescheduleSpinnerPopupValue(null),
  ],
] as const)('a toggle with such values opens %s by %s, changes and closes it', (key, _by, open, close) => {
  const { dispatch, getState } = store;
  dispatch(togglePopUp(key, open));
  // A plan id is no opener, so the popup keeps its open state and its other arguments.
  dispatch(togglePopUp(key, { planId: 'p1' }));
  expect(getPopUpArgs(getState())[key]).toMatchObject({ ...open, planId: 'p1', isOpen: true });
  dispatch(togglePopUp(key, close));
  expect(getPopUpIsOpen(getState(), key)).toBe(false);
});

test('a task alone does not open a popup that goes by its anchor', () => {
  // `DEFER` counts only `anchorElId` as an opener. Neither field here qualifies, so the entry's
  // earlier closed state is kept and overrides the `isOpen` that was passed.
  store.dispatch(togglePopUp('DEFER', { taskId: 't1', isOpen: true }));
  expect(getPopUpIsOpen(store.getState(), 'DEFER')).toBe(false);
});
