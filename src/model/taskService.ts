import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { getUpdatedExpanded } from '@/queries/expanded';
import * as predicates from '@/queries/taskPredicates';
import { find, getLastChildItem } from '@/queries/tasks';
import { calculateParentTreeOrder } from '@/queries/treeOrder';
import { checkData, manageItemAndInheritedPropsForSubTreeChanges } from './cascade';
import { applyChanges, applyChangesOnList, createUpdateObject } from './changes';
import { getDependentTasks } from './dependencies';
import * as documents from './documents';
import { getRemainingTime } from './durations';
import * as inheritance from './inheritance';
import { handleParentInOldPosition } from './parentFlags';
import { handleTreeOrders } from './placement';
import * as planLists from './planLists';
import * as plans from './plans';
import { getPriorityLevelOfTask } from './readings';
import { applyDeleteTagOnRelatedTasks } from './relatedTasks';
import * as settings from './settings';
import { getAutoPostPoneFlagsForDetailSnippet } from './settingValues';
import * as subtasks from './subtasks';
import * as tags from './tags';
import { getTaskPropsForDetailSnippet } from './taskDetail';
import { calculateBaseOrder, calculateGap, getGapAndReOrderList, hasTreeStructureChanged } from './treeOrder';

/** The task model as one object. A module that needs a single function imports that function. */
export const TaskService = {
  ...predicates,
  ...settings,
  ...documents,
  ...subtasks,
  ...plans,
  ...planLists,
  ...tags,
  ...inheritance,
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
  applyDeleteTagOnRelatedTasks,
  getUpdatedExpanded,
  getRemainingTime,
  getDependentTasks,
  getPriorityLevelOfTask,
  getAutoPostPoneFlagsForDetailSnippet,
  getTaskPropsForDetailSnippet,
  getTaskById: find,
  getLastChildItem: (task: Task | null | undefined, state: RootState) => getLastChildItem(task?.id, state),
};
