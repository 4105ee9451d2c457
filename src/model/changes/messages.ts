/**
 * The texts in which services speak to the user. They are shown as they stand, with the blanks at their ends:
 * details and other texts are joined to them.
 */
export const ServiceMessages = {
  // Why a plan is unscheduled and how much slack it has.
  infoPartiallyForBudget:
    'This task is partially scheduled but your time budget does not allow scheduling it in full.',
  infoMultiReason: 'Sub-tasks of this task are unscheduled for different reasons.',
  infoZeroDuration: "Your task has a 'zero' duration.",
  infoNoActiveSubTasks:
    'There are no active subtasks for this task. All subtasks have been set not to be scheduled.',
  infoEmptyName: 'Your task is missing a title!',
  infoOnHold: 'This task is on hold',
  infoDependentEvent: "This task depends on an event that has a time conflict with the task's plan.",
  infoNoMoreSessions: 'All sessions of this recurring task have already been completed.',
  infoNotPlannedSequence: 'This task is in a sequence but is not planned.',
  infoNotPlannedDependency: 'This has dependencies but is not planned.',
  infoOutOfBudget: "You're out of budget for the Zone of this task.",
  infoUnscheduledForDependency: 'This task depends on another task that is not fully scheduled.',
  infoUnscheduledForXTimesSequential:
    'Could not fit this session in the available timeframe to meet your desired repeat times.',
  infoUnscheduledForSequential:
    'This sub-task is in a chain of sequential sub-tasks and one of the preceding sub-tasks is not fully scheduled.',
  infoUnscheduledForMBL:
    'Cannot find any time to schedule this task based on its required Minimum Block Length.',
  infoUnscheduledForBuffer:
    'Cannot find sufficient time to schedule this task AND meet the buffer requirements. ',
  infoUnscheduledForInvalidPlan: 'This plan seems to be invalid!',
  infoUnscheduledForDependencyWaiting:
    'Cannot be scheduled because this task depends on another task which is on hold.',
  infoUnscheduledForSequenceWaiting:
    'Cannot be scheduled because one or more preceding task(s) in the sequence are on hold',
  infoUnscheduledForNonTaskBlockedSpace: 'Some fixed event(s) are blocking this task to get scheduled.',
  infoUnscheduledForTimeMapOverLapping:
    "The Time Maps you have added to this task do not overlap. Please go to the task detail and change the Time Maps from  'intersection' to 'combination'.",
  infoUnscheduledOtherTaskUsedSpace:
    'Based on priorities, your schedule is full and there is not enough bandwidth to schedule this task.',
  infoUnscheduledOtherTaskUsedSpaceWithSequentialLimit:
    'Your task is in a sequence with limited time frame. There is not enough bandwidth to schedule this task given higher priority tasks.',
  infoUnscheduledForSubTasksIssue:
    'The sub-tasks of this task are unscheduled for various reasons. Please inspect the sub-tasks.',
  infoUnscheduledForUnAvailableSpaceInTimeFrame:
    'There is no time left in your Time Map and the plan timeframe to schedule this task.',
  infoUnscheduledForUnAvailableSpaceInTimeFrameWithSequentialLimit:
    'This task is in a sequence and there is no time left in the Time Map after the preceding task in the sequence.',
  infoUnscheduledForPartiallyScheduled:
    'This task is partially scheduled, but there is not enough time to fully schedule it.',
  infoUnscheduledForDependentTasksHaveAConflictingPlan: 'The dependent tasks have a conflicting plan.',
  infoUnscheduledForSequentialTasksHaveAConflictingPlan:
    'This sub-task is in a chain of sequential sub-tasks and one of the sub-tasks has a conflicting direct plan.',
  infoUnscheduledForSequentialInsufficientTimeBeforeNext:
    'This task is in a sequence and a proceeding fixed-plan or pinned sub-task does not leave time for this task to get scheduled.',
  infoUnscheduledForDependencyInsufficientTimeBeforeNext:
    'This task depends on another task with a fixed plan and cannot be scheduled before it.',
  infoUnscheduledForXTimesInsufficientAfterLast:
    'Could not fit this session after the preceding scheduled session.',
  infoUnscheduledForXTimesInsufficientBeforeNext:
    'Could not fit this session before the next session which is pinned.',
  infoCanNotExplain: "Hmm! Can't explain this one!",
  infoHolidayConflict: 'A holiday event is blocking this task to get scheduled.',
  infoFixedTimeInChain:
    'You have one or more fixed time task(s) in your list which do not allow sufficient time for the preceding tasks.',
  infoWaitingForTask:
    "This is a sub-task in a sequential one-at-a-time plan. And, it's waiting for preceding sub-task(s) to complete.",
  infoSlackRed: 'Very little slack to defer',
  infoSlackGreen: 'Plenty of slack',
  infoSlackYellow: 'Not much room to defer',

  // Why an operation refused.
  errorDataIntegrity: 'data integrity error.',
  errorForCycles:
    'The last dependency you set caused a circular dependency in your tasks and has been disabled. ',
  errorRemoveRecurringPlanFromEvent: 'This is a recurring task and cannot be unplanned from here.',
  errorReopenBelowCompletedTask:
    'This task was completed together with the one above it. Please reopen that one.',
  errorReleaseBelowHeldTask:
    'This task was put on hold together with the one above it. Please release that one.',
  errorPlaceBelowCompletedTask: 'This task is completed. Please reopen it first.',
  errorRemoveInheritedPlan: 'This plan is inherited and can be removed from the parent task only !',
  errorInvalidPlan:
    'This event is not linked to any plan. To delete this event, ctrl+click on task checkbox to edit past events.',
  errorUpdateDurationForMultiPlans: 'This task has multiple plans. Cannot edit the duration here.',
  errorRemoveDurationForFixPlan: 'This is a fixed time plan. Duration cannot be removed.',
  errorUpdateDurationForParent: 'Duration cannot be set for parent task with cascaded plan !',
  errorUpdateDurationForRecurring: 'Duration cannot be set for recurring task !',
  errorUpdateDurationForFixedPlan: 'Duration cannot be set for a task with fixed plan !',
  errorDependencyForRecurringTask: 'Dependencies cannot be set for a recurring task !',
  errorSetRecurringForMultiPlan: 'A recurring plan can only be set when there is no other plan for the task.',
  errorZoneName: 'Please give your zone a name first.',
  errorDeferSubWithOutPlan: 'This task does not have a plan.',
  errorDeferForFixedPlan:
    'This task has a fixed plan and cannot be deferred automatically. Please change the fixed plan directly.',
  errorDeleteForDefaultTimeMap: 'This is a default Time Map and cannot be deleted',
  errorDeleteForDefaultPriority: 'This is a default Priority and cannot be deleted',
  errorTimeMapNameOrStart: 'Time Map name, or start date is missing.',
  errorBudgetZoneName: 'Please give your zone a name first.',
  errorTimeMapSetDefaultMoreThanOne:
    "To set another Time Map as your default, select the other Time Map and then turn on the 'Default' option.",
  errorCascadeForMultiPlans: 'You cannot cascade down when there are more than one plan.',
  errorCascadeForFixedPlan: 'You cannot cascade down a fixed-time plan.',
  errorSetPlanForCompletedTask: 'A completed task cannot be planned.',
  errorTaskLinkedWithFixedPlan: 'This task is linked to a fixed event.',
  errorSetParentWithSelf: 'The parent cannot be the same task.',
  errorItemIsGone: 'This item no longer exists. Your change to it was not saved.',
  errorParentIsGone: 'The parent task no longer exists. Your change was not saved.',

  warningRemoveDueDate: 'Your task has a due date but no plans to complete it.',
  warningDependentSideEffect: ' some other task(s) depend on completion of this task.',
  warningChangeSequenceMemberProperty: 'This task has dependents and they will be affected.',
  duplicateTask: 'Task duplicated.',
} as const;
