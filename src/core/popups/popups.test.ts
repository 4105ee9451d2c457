import { createTestStore } from '@tests/support/store';
import { expect, test } from 'vitest';
import { getPopUpAnchorElId, getPopUpIsOpen, isOnlyOpen } from '@/core/selectors';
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
} from './builders';
import { closeAllPopups, isPopupAlreadyOpen, togglePopUp } from './operations';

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
  expect(value).toStrictEqual(expected);
});

test('a toggle changes the given arguments of one popup', () => {
  const { dispatch, getState } = createTestStore();
  const before = getState().applicationReducer;
  dispatch(togglePopUp('QUICK_ADD_TASK', { isOpen: true, taskId: 't1' }));
  dispatch(togglePopUp('QUICK_ADD_TASK', { taskId: undefined, shortNote: 'note' }));
  const after = getState().applicationReducer;

  expect(after).toStrictEqual({
    ...before,
    popUpArgs: {
      ...before.popUpArgs,
      QUICK_ADD_TASK: {
        isOpen: true,
        taskId: undefined,
        isEditMode: false,
        shouldLoadData: false,
        name: '',
        shortNote: 'note',
      },
    },
  });
  expect(before.popUpArgs.QUICK_ADD_TASK?.isOpen).toBe(false);
});

test('an anchored popup closes by a null anchor', () => {
  const { dispatch, getState } = createTestStore();
  dispatch(togglePopUp('DEFER', getDeferPopupValue({}, 'e1')));
  expect(getPopUpAnchorElId(getState(), 'DEFER')).toBe('DeferPopup');
  dispatch(togglePopUp('DEFER', getDeferPopupValue(null, null)));
  expect(getPopUpIsOpen(getState(), 'DEFER')).toBe(false);
});

test('a task id alone opens a popup, but does not count as already open', () => {
  const { dispatch, getState } = createTestStore();
  dispatch(togglePopUp('QUICK_ADD_TASK', { isOpen: true }));
  dispatch(togglePopUp('DURATION', { taskId: 't1' }));
  expect(getPopUpIsOpen(getState(), 'DURATION')).toBe(true);
  expect(dispatch(isPopupAlreadyOpen('DURATION'))).toBe(false);
  expect(isOnlyOpen('QUICK_ADD_TASK', getState())).toBe(true);
  dispatch(togglePopUp('DURATION', { isOpen: true }));
  expect(isOnlyOpen('QUICK_ADD_TASK', getState())).toBe(false);
});

test('closing all popups also closes those without defaults', () => {
  const { dispatch, getState } = createTestStore();
  dispatch(togglePopUp('RESCHEDULE_POPUP', getRescheduleSpinnerPopupValue(true)));
  expect(dispatch(isPopupAlreadyOpen('RESCHEDULE_POPUP'))).toBe(true);
  dispatch(closeAllPopups());
  expect(getPopUpIsOpen(getState(), 'RESCHEDULE_POPUP')).toBe(false);
});
