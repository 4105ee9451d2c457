// @vitest-environment jsdom
import { render } from '@testing-library/react';
import type { ComponentType } from 'react';
import { expect, test } from 'vitest';
import * as icons from './index';

const names = `
  BrokenArrowIcon BrokenArrowIcon2x BrokenCalendarIcon BrokenCalendarIcon2x HandIcon HandIcon2x CalendarIcon
  CalendarIcon2x PlanStatusRightArrowIcon PlanStatusRightArrowIcon2x HourglassIcon HourglassIcon2x
  FlexibleScheduleIcon RecurringPlanIcon RecurringPlanIcon2x
  TagIcon BudgetIcon TimeMapIcon IntersectionIcon UnionIcon FlagIcon DurationIcon TimeBlockedIcon PlanIcon
  TaskNoteIcon TaskShortNoteIcon OnHoldIcon DependentIcon PinIcon CloseIcon
  ArrowIcon DoubleRightIcon PlusIcon MoreOptionsIcon MarkCompleteCheckedCircleIcon
  CheckBoxUnCheckedIcon CheckBoxCheckedIcon CheckBoxParentUnCheckedIcon CheckBoxParentCheckedIcon
  HeaderEmptyCircle HeaderMarkCompleteIcon FooterMarkCompleteIcon MultiSelectionIcon
  TodayIcon TomorrowIcon ThisWeekIcon NextWeekIcon FlexibleIcon StartFromIcon PlanCalendarArrowIcon
  PlanTagCloseIcon PlanSummaryEditIcon PlanSummaryDeleteIcon SkipIcon DeferIcon
  Defer1DayIcon Defer2DayIcon Defer3DayIcon Defer1WeekIcon DeferSomedayIcon DeferDatePickerIcon
  ViewSessionSkipIcon ViewSessionDeferIcon
  RecurringProgressEmptyCircle RecurringProgressStepOneCircle RecurringProgressStepTwoCircle
  RecurringProgressStepThreeCircle
  ShimmerRootTitleIcon ShimmerCheckBoxIcon ShimmerTaskTitleIcon ShimmerHeaderLeftIcon ShimmerHeaderRightIcon
  EditIcon CancelIcon SendIcon VerticalDotsIcon HorizontalDotsIcon ColorIcon ResetColorIcon KeyboardIcon
  BoldIcon ItalicIcon UnderLineIcon StrikethroughIcon BulletsListIcon OrderedListListIcon InsetLinkIcon
  HamburgerIcon BackArrowIcon SearchIcon TaskFilterIcon LeftPaneFavoritesIcon LeftPaneFiltersIcon
  LeftPaneFiltersPlusIcon LeftPaneTrashIcon LeftPaneEmptyTrashIcon LeftPaneSettingsIcon
  EventGoogleCalendarIcon EventGraphIcon EventICloudIcon EventExchangeIcon EvernoteIcon AsanaIcon ZapierIcon
  EventPopupContentPinIcon EventPopupContentPinBigIcon EventPopupContentSideLineIcon
  EventPopupContentAllDayIcon EventPopupContentDescriptionIcon DeleteManualEventParentIcon
  EmailIcon TreeEmptyPlaceHolderIcon TodayEmptyPlaceHolderIcon ZentimoLogo MoveIcon`
  .trim()
  .split(/\s+/);

/** The colours of an icon's shapes. */
function paintsOf(name: string, inputs: Record<string, unknown>) {
  const Icon = new Map<string, unknown>(Object.entries(icons)).get(name) as ComponentType<typeof inputs>;
  const { container } = render(<Icon {...inputs} />);
  const shapes = Array.from(container.querySelectorAll('path, rect, circle'));
  return [...new Set(shapes.map((shape) => shape.getAttribute('stroke') ?? shape.getAttribute('fill')))];
}

test('every icon is there and shows something', () => {
  expect(names).toHaveLength(115);
  // One icon has no colour but the caller's.
  const blank = names.filter((name) =>
    paintsOf(name, { color: '#486581' }).every((paint) => paint === 'none'),
  );
  expect(blank).toEqual([]);
});

test.each([
  { name: 'HandIcon', inputs: { iconColorValue: 'LIGHT_GREY' }, paint: '#D9E2EC' },
  { name: 'HandIcon', inputs: { iconColorValue: 'RED' }, paint: '#E89797' },
  { name: 'HandIcon', inputs: { iconColorValue: 'GREY' }, paint: '#9FB3C8' },
  { name: 'HandIcon', inputs: { iconColorValue: 'GREEN' }, paint: '#ADD7BA' },
  { name: 'HandIcon', inputs: { iconColorValue: 'YELLOW' }, paint: '#FFCC80' },
  { name: 'HandIcon', inputs: { iconColorValue: 'PINK' }, paint: '#102A43' },
  { name: 'HandIcon', inputs: {}, paint: '#102A43' },
  { name: 'EmailIcon', inputs: { iconColorValue: 'RED', hexColor: '' }, paint: '#E89797' },
  { name: 'EmailIcon', inputs: { iconColorValue: 'RED', hexColor: '#5385CC' }, paint: '#5385CC' },
])('$name with $inputs is painted $paint', ({ name, inputs, paint }) => {
  expect(paintsOf(name, inputs)).toEqual([paint]);
});
