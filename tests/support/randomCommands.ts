/*
 * Picks a task, a parent, an event and typed input from what the account holds now, and offers
 * functions by name that build a command from them. A caller dispatches the command first and then
 * runs the check that comes with most of them; an empty list means that no fault was found. The
 * lists taken at the start stay as they were before the command, while the checks read the app
 * again and compare. After a command has passed, getCommands has to be called anew, since its
 * picks may be gone or changed.
 */
import { convertToValidDateFormat } from '@/core/dates';
import type { CalendarEvent, Task } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { hasRecurringPlan } from '@/queries/planReadings';
import { hasDirectPlan, inTrashTask, isCompleteTask, isOnHoldTask } from '@/queries/taskPredicates';
import { addNewEvent, deletePartialEvent } from '@/services/partialCompletion/edit';
import { type CommandApp, getOrderedDocuments, untilDelivered } from './commandApp';
import type { Random } from './contractCases';

/** A command, and what isn't as its name says once it has passed. */
export type GivenCommand = readonly [command: Operation<unknown>, findFaults?: () => readonly unknown[]];

/**
 * The level is what stands above the 13 lower digits: 20000000000005 gives 2. Without a priority
 * it is NaN, which equals no level.
 */
const levelOf = (task: Task) => Math.floor(Number(task.priority) / 1e13);

/** Commands on what the account holds now. */
export function getCommands(app: CommandApp, random: Random): Record<string, () => GivenCommand> {
  const { tab, tasks, plans, events, sessions, selection, priorities, dependencies, agenda } = app;
  const all = getOrderedDocuments(app);
  const parents = all.tasks;
  // The root and the inbox can be parents, but no command is aimed at them.
  const own = parents.filter(({ isRoot, isInbox }) => !isRoot && !isInbox);
  // In an account without tasks of its own the commands get an id that doesn't exist, and
  // findOthers passes over it.
  const task = random.pick(own.length > 0 ? own : [{ id: 'unknown' } as Task]);
  const { id } = task;
  // On average about one more task joins, whatever the size of the account.
  const others = own.filter((each) => each !== task && random.chance(1 / own.length));
  const ids = [id, ...others.map((each) => each.id)];
  const parent = random.pick(parents);
  // Null, or a task that really is under the chosen parent.
  const sibling = random.pick([null, ...own.filter((each) => each.parent === parent.id)]);
  // The task's own plans come first, and those it inherits count only if it has no list of its
  // own.
  const planId = random.pick([null, ...(task.zentConfig?.plans ?? task.inheritedConfigs?.plans ?? [])]);
  const blocks = own.flatMap((each) =>
    all.events.filter(({ taskId, inTrash }) => taskId === each.id && !inTrash),
  );
  const event = random.pick([null, ...blocks]);
  // Months count from 0, so this is a day from 10 to 14 June 2026.
  const day = convertToValidDateFormat(new Date(2026, 5, 10 + random.below(5)));
  const times = { start: `${day}T15:00:00`, end: `${day}T16:00:00` };
  const recurringObject = { start: day, optionType: 'DAILY', interval: 1 } as const;
  // From nothing typed at all to each kind of plan. Where start and end are equal, a time was
  // given without an end, and isPlanned then leaves the end unchecked.
  const parse = random.pick<InLineParsingObject>([
    {},
    { duration: 20, priorityLevel: 1 + random.below(3) },
    { planActionTypes: ['HAS_DATED_PLAN'], start: day, end: day },
    { planActionTypes: ['HAS_FIXED_PLAN'], ...times },
    { planActionTypes: ['HAS_FIXED_PLAN', 'HAS_DUE_DATE'], start: times.end, end: times.end, dueDate: day },
    { planActionTypes: ['HAS_RECURRING_PLAN'], recurringObject },
  ]);
  // Only the first action counts, so a due date typed along with a fixed plan is not looked at by
  // isPlanned. With no action typed, a plan without dates is asked for.
  const action = parse.planActionTypes?.[0] ?? 'HAS_SOMEDAY_PLAN';
  const flag = random.chance(0.5);
  // For commands that take no ids: the selection has to be in the store before the command runs.
  const withSelection =
    (command: Operation<unknown>): Operation<unknown> =>
    (dispatch) => {
      dispatch(app.updateSelectedData(ids.map(tab.task)));
      return dispatch(command);
    };

  /** The tasks that are not as they should be now. */
  const findOthers = (taskIds: readonly string[], isRight: (task: Task) => unknown) =>
    [...new Set(taskIds)].filter((each) => each !== 'unknown' && !isRight(tab.task(each))).map(tab.task);
  const isOpen = (each: Task) => !isCompleteTask(each) && !inTrashTask(each);
  /** Whether one of the task's own plans is the one that was asked for. */
  const isPlanned = ({ id: taskId }: Task) =>
    tab.plansOf(taskId).some((plan) => {
      // Any recurrence will do here; its rule is not compared with the one asked for.
      if (action === 'HAS_RECURRING_PLAN') return plan.recurrencePattern;
      if (action === 'HAS_SOMEDAY_PLAN') return !plan.start && !plan.end;
      // A time without an end gets one.
      return plan.start === parse.start && (parse.start === parse.end || plan.end === parse.end);
    });
  // What wasn't typed isn't checked, so an empty input passes with any task.
  const hasTyped = (each: Task) =>
    (!parse.duration || each.duration?.remainingTime === parse.duration) &&
    (!parse.priorityLevel || levelOf(each) === parse.priorityLevel) &&
    (!parse.planActionTypes || isPlanned(each));
  // Made into text so that two moments can be compared by value, whichever objects hold them.
  const describeTimes = (taskId: string) =>
    JSON.stringify([
      tab.task(taskId).recurrenceInfo,
      tab.plansOf(taskId).map(({ start, end }) => [start, end]),
      getOrderedDocuments(app).events.flatMap(({ start, taskId: other }) => (other === taskId ? start : [])),
    ]);
  // Takes its first reading at once, so it must be called while the command is being built. The
  // function it returns takes the second, after the command.
  const findUnmoved = (taskId: string) => {
    const before = describeTimes(taskId);
    return () => (describeTimes(taskId) === before ? [taskId] : []);
  };
  // The chosen tasks whose parent isn't chosen too. If x and its child y are both chosen, only x
  // has to arrive at the new place, and y comes along under it.
  const tops = own.filter((each) => ids.includes(each.id) && !ids.includes(each.parent ?? ''));
  const findUncopied = () => {
    const copies = getOrderedDocuments(app).tasks.filter(
      (each) => !all.tasks.some((old) => old.id === each.id),
    );
    // A pasted copy keeps its name and goes under the chosen parent; a duplicate gets the prefix
    // and stays beside its original. The flag picks the same way in the copy command.
    const [prefix, place] = flag ? ['', parent.id] : ['Copy of ', undefined];
    const isCopy = (copy: Task, { name = '', parent: above }: Task) =>
      copy.name === prefix + name && copy.parent === (place ?? above);
    return tops.filter((top) => !copies.some((copy) => isCopy(copy, top)));
  };

  return {
    add: () => {
      // Filled when the command runs, so the check sees the new ids only afterwards.
      let added: readonly string[] = [];
      const inputs = [{ name: 'A' }, { name: 'B', shortNote: 'S' }];
      return [
        (dispatch) => {
          added = dispatch(tasks.addTasks(inputs, parent, sibling, null, null, parse));
          return added;
        },
        () => findOthers(added, (each) => each.parent === parent.id && isOpen(each) && hasTyped(each)),
      ];
    },
    quickAdd: () => {
      let draft = '';
      return [
        async (dispatch) => {
          // The draft starts nameless and in the trash. The second step names it and takes it out,
          // and it waits for delivery because it works on the stored draft.
          [draft = ''] = dispatch(tasks.addTasks([{ name: '', inTrash: true }], parent));
          await untilDelivered();
          return dispatch(tasks.updateTaskWithSubTree(draft, {}, { ...parse, name: 'Q', inTrash: false }));
        },
        () => findOthers([draft], (each) => each.name === 'Q' && isOpen(each) && hasTyped(each)),
      ];
    },
    edit: () => {
      const name = `Edited ${random.below(9)}`;
      return [
        tasks.updateTaskWithSubTree(id, {}, { ...parse, name }),
        () => findOthers([id], (each) => each.name === name),
      ];
    },
    move: () => [
      tasks.moveTasks(ids, parent, sibling),
      () =>
        findOthers(
          tops.map((top) => top.id),
          (each) => each.parent === parent.id,
        ),
    ],
    copy: () => {
      // Above 40 tasks this deletes instead, which keeps an account from growing without end over
      // a long run of commands. A task counts as gone once it has no name.
      if (own.length > 40) return [tasks.deleteTasks(ids), () => ids.filter((each) => tab.task(each).name)];
      return [flag ? tasks.pasteCopiedTasks(ids, parent, sibling) : tasks.duplicateTasks(ids), findUncopied];
    },
    complete: () => [
      tasks.markComplete(ids, flag),
      () =>
        findOthers(ids, (each) => {
          // When several are reopened together, one that still inherits completion from above may
          // stay complete.
          const isHeld = !flag && ids.length > 1 && each.inheritedConfigs?.completed;
          return isCompleteTask(each) === flag || inTrashTask(each) || isHeld;
        }),
    ],
    hold: () => [
      tasks.onHold(ids, flag),
      () =>
        findOthers(ids, (each) => {
          const isHeld = !flag && ids.length > 1 && each.inheritedConfigs?.onHold;
          // A task with a recurring plan may stay off hold when the others are put on it.
          const isRecurring = flag && hasRecurringPlan(each, tab.getState());
          return isOnHoldTask(each) === flag || isHeld || isRecurring;
        }),
    ],
    trash: () => [tasks.setTrash(ids, flag), () => findOthers(ids, (each) => inTrashTask(each) === flag)],
    // Nameless tasks may stay in the trash, as the draft of quickAdd is one until it gets its
    // name.
    emptyTrash: () => [
      tasks.emptyTrash(),
      () => getOrderedDocuments(app).tasks.filter(({ inTrash, name }) => inTrash && name),
    ],
    // The flag says whether the task inherits, the stored field says the opposite.
    inheritance: () => [
      tasks.updateTaskNoInheritance(id, flag),
      () => findOthers([id], ({ zentConfig }) => zentConfig?.noInheritance === !flag),
    ],
    // The day serves as the id of the zone. Once it is removed, a missing id and null count as the
    // same.
    zone: () => [
      flag ? tasks.assignBudgetToNode(id, [{ id: day }]) : tasks.removeBudgetFromNode(id),
      () => findOthers([id], ({ zentConfig }) => (zentConfig?.budgetZoneId ?? null) === (flag ? day : null)),
    ],
    note: () => [
      tasks.addOrUpdateTaskDetail(null, { note: day }, id, day),
      () => findOthers([id], ({ shortNote }) => shortNote === day),
    ],
    setPlan: () => [
      plans.setPlan(id, planId, action, parse.start, parse.end, recurringObject),
      () => findOthers([id], isPlanned),
    ],
    // With a null planId the check finds nothing to complain of, as no plan has that id.
    deletePlan: () => [
      plans.deletePlan(planId, id, false),
      () => tab.plansOf(id).filter((plan) => plan.id === planId),
    ],
    dueDate: () => [
      plans.dueDateOnChange(id, day),
      () => findOthers([id], ({ zentConfig }) => zentConfig?.dueDate === day),
    ],
    duration: () => [
      plans.updateDuration(id, planId, flag ? 45 : null),
      () =>
        findOthers([id], (each) => {
          // Of several plans, each has its own.
          const { duration } = tab.plansOf(id).find((plan) => plan.id === planId) ?? each;
          // Null clears the duration, and a missing one reads as null too. If the id is not among
          // the task's own plans, the duration of the task itself is compared.
          return (duration?.remainingTime ?? null) === (flag ? 45 : null);
        }),
    ],
    defer: () => [plans.defer(planId, id, {}, null, null, 'ONE_DAY'), findUnmoved(id)],
    createEvent: () => {
      // Drawn before the command so that the check can look the event up by it.
      const eventId = tab.service.documents.newId();
      return [
        events.createEvent({ id: eventId, name: 'E', ...times }, parent.id),
        () => (tab.event(eventId)?.start === times.start ? [] : [tab.event(eventId)]),
      ];
    },
    completeEvent: () => [
      events.completeEvent(event?.id, !event?.completed),
      () => {
        const after = tab.event(event?.id ?? '');
        // Done or not, a block without work goes to the trash.
        return after?.inTrash || Boolean(after?.completed) === !event?.completed ? [] : [event];
      },
    ],
    deleteEvent: () => [
      events.deleteEvent(event),
      () => (event && !tab.event(event.id)?.inTrash ? [event] : []),
    ],
    unplan: () => [
      events.unPlanRelatedTask(event?.id),
      () => tab.plansOf(event?.taskId ?? '').filter((plan) => plan.id === event?.planId),
    ],
    moveEvent: () => [
      events.updateEvent(event?.id, { ...event, ...times, pinned: event?.type === 'DYNAMIC' }, event?.parent),
      () => (tab.event(event?.id ?? '')?.start === times.start ? [] : [event]),
    ],
    // Turns the pin over, so the check compares with the opposite of what the event had before.
    pin: () => [
      events.updateEvent(event?.id, { ...event, pinned: !event?.pinned }, event?.parent),
      () => (Boolean(tab.event(event?.id ?? '')?.pinned) === !event?.pinned ? [] : [event]),
    ],
    deferEvent: () => [
      plans.defer(event?.planId, event?.taskId, event?.sessionId, event, null, 'TWO_DAYS'),
      findUnmoved(event?.taskId ?? ''),
    ],
    partialWork: () => {
      // A day and an hour without minutes, such as 2026-06-03T07, to which the start and the end
      // add theirs. These days lie before or on the first of the days used above.
      const from = `2026-06-0${1 + random.below(9)}T0${random.below(9)}`;
      return [
        (dispatch) => {
          // Of a series, the popup asks for a session first.
          const series = all.plans.find(
            ({ taskId, recurrencePattern }) => taskId === id && recurrencePattern,
          );
          const sessionId = series?.start ? { start: series.start } : undefined;
          const data = dispatch(sessions.prepareDataForPartialComplete(id, sessionId));
          // Without data there is nothing to save, and the command ends with false.
          if (!data) return false;
          const added = addNewEvent(`${from}:00:00`, `${from}:${flag ? 10 : 50}:00`, data);
          const first = added.events[0];
          // With the flag, a block is taken out again before saving, so the check then asks for no
          // completed block.
          const changed = flag && first ? deletePartialEvent(first.id, added) : added;
          return dispatch(sessions.savePartialCompleteData(changed));
        },
        () => {
          const isDone = ({ taskId, start, completed }: CalendarEvent) =>
            taskId === id && start === `${from}:00:00` && completed;
          return flag || getOrderedDocuments(app).events.some(isDone) ? [] : [task];
        },
      ];
    },
    // The session is known by its start, and the exception has to carry the status that belongs to
    // the flag.
    session: () => [
      sessions.applyActionOnSelectedSessions(id, planId, [{ start: day }], flag ? 'SKIP' : 'COMPLETE'),
      () =>
        findOthers([id], ({ recurrenceInfo }) =>
          recurrenceInfo?.exceptions?.some(
            ({ sessionId, status }) =>
              sessionId?.start === day && status === (flag ? 'SKIPPED' : 'COMPLETED'),
          ),
        ),
    ],
    // Comes without a check, like cascadePriority, reorder and reverseLevels: from these a caller
    // learns no more than whether the command itself fails.
    work: () => [sessions.updateCompletedAndRemaining(id, planId, null, flag ? 0 : 10, 10)],
    level: () => {
      const level = 1 + random.below(3);
      return [
        priorities.updateTaskPriority(id, level),
        () => findOthers([id], (each) => levelOf(each) === level),
      ];
    },
    removePriority: () => [
      flag
        ? priorities.removePriority(task)
        : withSelection(priorities.removeDirectPriorityFromSelectedItems()),
      () => findOthers(flag ? [id] : ids, ({ zentConfig }) => !zentConfig?.priority),
    ],
    cascadePriority: () => [priorities.cascadePriority(parent)],
    reorder: () => {
      // The task is taken out first, so that it stands in the new list once and not twice. Tasks
      // without a priority sort as 0.
      const list = own.filter((each) => each !== task).sort((a, b) => (a.priority ?? 0) - (b.priority ?? 0));
      // One more place than there are tasks, so that the end can be drawn: with three others,
      // index 3 puts the task last.
      const index = random.below(list.length + 1);
      const moved = [...list.slice(0, index), task, ...list.slice(index)];
      return [priorities.dragAndDropInPriorityList(index, moved)];
    },
    // The list is copied first because reverse works in place and would change the store's own
    // state.
    reverseLevels: () => [
      priorities.dragAndDropInPriorityMasterList(
        [...tab.getState().applicationReducer.priorityMasterList].reverse(),
      ),
    ],
    // On events only: where tasks wait for each other in a circle, the server writes too.
    depend: () => {
      // Adds a dependency on the picked event, or removes the first one the task has. If it has
      // none, there is nothing to remove and the check passes.
      const entityId = flag ? event?.id : task.dependencies?.[0]?.entityId;
      return [
        flag
          ? dependencies.addDependentTask(id, null, entityId)
          : dependencies.removeDependent(id, null, entityId),
        () =>
          findOthers(
            [id],
            (each) => flag === Boolean(each.dependencies?.some((one) => one.entityId === entityId)),
          ),
      ];
    },
    drop: () => {
      const rows = blocks.map((block) => ({
        event: block,
        task: tab.task(block.taskId),
        isLeaf: true,
        sectionStart: day,
      }));
      // The heading of the day takes place 0, so the rows are one further along than in their own
      // list.
      const list = [{ isSection: true, date: day }, ...rows];
      const planned = { name: '', planActionTypes: ['HAS_DATED_PLAN'], start: day, end: day } as const;
      // Starts at 1 so that nothing is dropped above the heading. Index 2 means the second row,
      // which is why the next line subtracts 1.
      const index = 1 + random.below(list.length);
      const dropped = rows[index - 1]?.event;
      return [
        flag ? agenda.dragAndDropInAgenda(index, list) : agenda.addTaskInAgenda(parent, planned, index, list),
        () => {
          const { events: after, tasks: left } = getOrderedDocuments(app);
          // For an added task the check only asks that there are more tasks than before.
          if (!flag) return left.length > all.tasks.length ? [] : [parent];
          // Looks for the block by its task and day instead of its id, so one that was replaced by
          // another on that day passes too.
          const isThere = ({ taskId, start, inTrash }: CalendarEvent) =>
            taskId === dropped?.taskId && start?.startsWith(day) && !inTrash;
          return after.some(isThere) ? [] : [dropped, after.filter((e) => e.taskId === dropped?.taskId)];
        },
      ];
    },
    // The selection takes its plan from the same action and times that isPlanned compares with.
    planSelected: () => [
      withSelection(selection.setPlanForSelectedItems(action, parse.start, parse.end, recurringObject)),
      // Completed ones are passed over.
      () => findOthers(ids, (each) => isCompleteTask(each) || isPlanned(each)),
    ],
    unplanSelected: () => [
      withSelection(selection.removePlansFromSelectedItems()),
      () => findOthers(ids, (each) => !hasDirectPlan(each)),
    ],
    editSelected: () => [
      withSelection(async (dispatch) => {
        // The shared values are edited first and then carried over to the selected tasks. Each
        // step builds on what the former one wrote, hence the two waits; without them the last
        // step could still read the old values.
        const shared = dispatch(selection.getDetailSnippetDataInMultiSelect());
        await untilDelivered();
        dispatch(tasks.updateTaskWithSubTree(shared, {}, { timeBlocked: flag, priorityLevel: 1 }));
        await untilDelivered();
        return dispatch(selection.batchUpdateSelectedItems(shared));
      }),
      () => findOthers(ids, ({ zentConfig }) => zentConfig?.timeBlocked === flag),
    ],
  };
}
