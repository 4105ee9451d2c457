/*
 * Gathers what a list row shows from the store and the props. selectRow does the lookups in a
 * single useSelector, whose result is compared field by field; useListSnippetState then derives
 * the name, durations, completion and colours while drawing. Whatever selectRow returns must
 * therefore stay the same object while its content does, since a freshly built one would redraw
 * the row at each change of the store. Values that need building belong in the hook, after the
 * selector.
 */
import { useMemo } from 'react';
import { shallowEqual, useSelector } from 'react-redux';
import type { CalendarEvent, SessionId } from '@/core/documents';
import {
  getIsRecurringTaskCompletedAt,
  getTaskInheritedConfigsSbColor,
  getTaskSbColor,
} from '@/core/getters/task';
import {
  getPlanFromMapToNodeId,
  getSelectedByIds,
  getToggleFilter,
  getTrees,
  isItemSelectedUtil,
} from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { SessionStatus } from '@/core/vocabulary';
import { isFakeEvent } from '@/model/events/readings';
import { getFirstStart } from '@/model/plans/firstStarts';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { getIconShapeAndColor } from '@/model/recurrence/statusIcon';
import { getTaskDurationValue, selectTaskDuration, showsOwnDuration } from '@/model/views/rowChips';
import { getTaskColorBgBasedOnBudget } from '@/model/views/rowProps';
import { getSafeColor } from '@/queries/eventDisplay/colors';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isFixedEvent, isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { findEvent } from '@/queries/events';
import { hasRecurringPlan } from '@/queries/planReadings';
import { find } from '@/queries/tasks';
import { hasToggleFilterHighlightZone } from '@/queries/views';
import { useTheme } from '@/ui/kit/theme';
import type { ListSnippetProps } from './types';

/**
 * An id without a start counts as no session, so that the ?? in selectRow can move on to the
 * event's session.
 */
const asSession = (id: SessionId | null | undefined) => (id?.start ? id : undefined);

/** Runs for each row on screen at each change of the store, so it only looks up. A change of one value redraws. */
function selectRow(state: RootState, props: ListSnippetProps) {
  const { taskId, eventId, uniqueKey, planIdParam: planId, durationParam } = props;
  const treeItem = taskId ? getTrees(state)[0]?.items[taskId] : undefined;
  // The stored document wins; the tree's copy steps in when the lookup finds nothing.
  const task = find(taskId, state) ?? treeItem?.data.fireStoreData;
  const event = eventId ? findEvent(eventId, state) : undefined;
  // Kept apart from sessionId, which may also come from the event. The display uses either, but a
  // press on the check box completes a session only when the props name it.
  const ownSessionId = asSession(props.sessionIdParam);
  const sessionId = ownSessionId ?? asSession(event?.sessionId);
  const { tags } = state.firestore.data;
  return {
    task,
    event,
    ownSessionId,
    sessionId,
    // The tree in the store is that of the last zoom, which a flat list's task needn't lie in.
    isParent: treeItem ? treeItem.hasChildren : Boolean(task?.isParent),
    isSelected: isItemSelectedUtil(state, uniqueKey, false),
    directPlans: task && getPlanFromMapToNodeId(state.planReducer.plansMapToNodeId, task.id),
    hasRecurringPlan: hasRecurringPlan(task, state),
    firstStart: task && getFirstStart(state, task),
    selectedTags: task?.tagIds?.length ? getSelectedByIds(task.tagIds, tags) : undefined,
    taskBgColor: hasToggleFilterHighlightZone(getToggleFilter(state))
      ? (getTaskColorBgBasedOnBudget(task, state) ?? undefined)
      : undefined,
    ...selectTaskDuration(state, { task, planId, sessionId, durationParam }),
  };
}

function getShownEventDuration(
  event: CalendarEvent | undefined,
  props: ListSnippetProps,
): number | undefined {
  // The order decides. An unscheduled event shows no duration, even when one is passed in.
  // Otherwise eventDurationParam wins: 45 with a durationParam of 30 gives 45. Without it, a
  // numeric durationParam hides the event's duration, and that includes 0.
  if (event && isUnscheduledEvent(event)) return undefined;
  if (props.eventDurationParam) return props.eventDurationParam;
  if (typeof props.durationParam === 'number' || !event || isFakeEvent(event)) return undefined;
  return getEventDuration(event);
}

/** All that a row shows of its task, its event and its session. */
export function useListSnippetState(props: ListSnippetProps) {
  const theme = useTheme();
  const row = useSelector((state: RootState) => selectRow(state, props), shallowEqual);
  const { task, event, sessionId, firstStart } = row;
  // Depends on three values only, so a change of selection, for one, redraws the row without
  // working out the icon again.
  const iconShapeAndColor = useMemo(
    () => getIconShapeAndColor(task, null, sessionId, firstStart),
    [task, sessionId, firstStart],
  );
  const isFixed = isFixedEvent(event);
  // A fixed event that lasts all day shows neither its own duration nor that of its task.
  const showsDuration = showsOwnDuration(task, row.isParent) && !(isFixed && event?.allDay);
  // The row's name is the task's whenever there is a task: one without a name gives an empty
  // string, not the event's name. For isCompleted one of the four sources is enough, so
  // isCompletedParam can mark a row as done but can't undo what the documents say.
  return {
    ...row,
    iconShapeAndColor,
    name: (task ?? event)?.name ?? '',
    isEventSkipped: getSessionProps(task, sessionId).exception?.status === SessionStatus.SKIPPED,
    eventDuration: showsDuration ? getShownEventDuration(event, props) : undefined,
    shownDuration: showsDuration
      ? getTaskDurationValue(props.durationParam, row.taskDuration, row.taskDefaultDuration)
      : undefined,
    hasTimeChip: Boolean(event && !event.dontShowOnCalendar && (isFixed || event.timeBlocked)),
    isCompleted: Boolean(
      task?.zentConfig?.completed ||
        event?.completed ||
        (sessionId && getIsRecurringTaskCompletedAt(task, sessionId)) ||
        props.isCompletedParam,
    ),
    isInheritedCompleted: Boolean(task?.inheritedConfigs?.completed),
    circleColor: props.isFlatList
      ? getTaskSbColor(task) || getTaskInheritedConfigsSbColor(task) || getSafeColor(event, theme).sb
      : undefined,
  };
}

/**
 * Taken from the hook's return value, so a field added there reaches the chip line and the
 * handlers without a second declaration.
 */
export type SnippetState = ReturnType<typeof useListSnippetState>;
