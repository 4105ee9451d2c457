import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { getUpdatedExpanded } from '@/queries/expanded';
import * as predicates from '@/queries/taskPredicates';
import { find, getLastChildItem } from '@/queries/tasks';
import { calculateParentTreeOrder } from '@/queries/treeOrder';
import * as bulkUpdates from './bulkUpdates';
import { checkData, manageItemAndInheritedPropsForSubTreeChanges } from './cascade';
import { applyChanges, applyChangesOnList, createUpdateObject } from './changes';
import * as completion from './completion';
import * as dependencies from './dependencies';
import * as dependencySearch from './dependencySearch';
import * as documents from './documents';
import * as duplicates from './duplicates';
import * as durations from './durations';
import * as eventTasks from './eventTasks';
import * as fixedPlans from './fixedPlans';
import * as flexiblePlans from './flexiblePlans';
import * as inheritance from './inheritance';
import * as inLineParsing from './inLineParsing';
import * as longNotes from './longNotes';
import * as multiSelect from './multiSelect';
import { prepareOnBoardingDetailOfTask } from './onBoardingDetail';
import { handleParentInOldPosition } from './parentFlags';
import * as partialWork from './partialWork';
import { handleTreeOrders } from './placement';
import * as planChecks from './planChecks';
import * as planLists from './planLists';
import * as planSummary from './planSummary';
import * as plans from './plans';
import { getPriorityLevelOfTask } from './readings';
import * as relatedTasks from './relatedTasks';
import * as removePlans from './removePlans';
import * as rowProps from './rowProps';
import * as sessions from './sessions';
import * as planning from './setPlan';
import * as settings from './settings';
import { getAutoPostPoneFlagsForDetailSnippet } from './settingValues';
import * as subtasks from './subtasks';
import * as tags from './tags';
import * as taskChanges from './taskChanges';
import { getTaskPropsForDetailSnippet } from './taskDetail';
import * as trash from './trash';
import { calculateBaseOrder, calculateGap, getGapAndReOrderList, hasTreeStructureChanged } from './treeOrder';
import * as taskUpdates from './updateTask';

/** The task model as one object. A module that needs a single function imports that function. */
export const TaskService = {
  ...predicates,
  ...bulkUpdates,
  ...completion,
  ...dependencies,
  ...dependencySearch,
  ...documents,
  ...duplicates,
  ...durations,
  ...eventTasks,
  ...fixedPlans,
  ...flexiblePlans,
  ...inheritance,
  ...inLineParsing,
  ...longNotes,
  ...multiSelect,
  ...partialWork,
  ...planChecks,
  ...planLists,
  ...planSummary,
  ...plans,
  ...relatedTasks,
  ...removePlans,
  ...rowProps,
  ...sessions,
  ...planning,
  ...settings,
  ...subtasks,
  ...tags,
  ...taskChanges,
  ...trash,
  ...taskUpdates,
  createUpdateObject,
  applyChanges,
  applyChangesOnList,
  calculateParentTreeOrder,
  calculateBaseOrder,
  calculateGap,
  getGapAndReOrderList,
  hasTreeStructureChanged,
  handleTreeOrders,
  handleParentInOldPosition,
  checkData,
  manageItemAndInheritedPropsForSubTreeChanges,
  getUpdatedExpanded,
  getPriorityLevelOfTask,
  getAutoPostPoneFlagsForDetailSnippet,
  getTaskPropsForDetailSnippet,
  prepareOnBoardingDetailOfTask,
  getTaskById: find,
  getLastChildItem: (task: Task | null | undefined, state: RootState) => getLastChildItem(task?.id, state),
};
