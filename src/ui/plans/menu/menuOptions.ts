import { NodeMenuType } from '@/core/vocabulary';

const forOne = ['EDIT_DETAILS', 'PLAN', 'DUPLICATE', 'PARTIAL_MARK_COMPLETE', 'PUT_ON_HOLD'] as const;
const forSeveral = ['EDIT_DETAILS', 'PLAN', 'REMOVE_PLAN', 'MARK_COMPLETE', 'PUT_ON_HOLD', 'MOVE'] as const;
const relations = ['DEPENDENCY', 'FOLLOW_UP', 'AUTO_RE_PLAN'] as const;
const elsewhere = ['COPY_LINK', 'SHOW_ON_CALENDAR'] as const;

const menus = {
  [NodeMenuType.SINGLE_TREE]: [
    ...forOne,
    ...relations,
    'MOVE',
    ...elsewhere,
    'EXPAND_ALL',
    'COLLAPSE_ALL',
    'SECTION',
    'DELETE',
  ],
  [NodeMenuType.MULTI_TREE]: [...forSeveral, 'AUTO_RE_PLAN', 'DELETE'],
  // Only other clients open this one.
  [NodeMenuType.SINGLE_FLAT_LIST]: [
    ...forOne,
    'MOVE',
    ...relations,
    ...elsewhere,
    'SHOW_ON_LIST',
    'DEFER',
    'SKIP',
    'DELETE',
  ],
  [NodeMenuType.MULTI_FLAT_LIST]: [...forSeveral, 'DEFER', 'SKIP', 'AUTO_RE_PLAN', 'DELETE'],
} as const satisfies Readonly<Partial<Record<NodeMenuType, readonly string[]>>>;

/** What stands in a menu needs a text here and a handler in `useNodeMenuHandlers`. */
export type MenuOption = (typeof menus)[keyof typeof menus][number];

const optionTexts: Readonly<Record<MenuOption, string>> = {
  EDIT_DETAILS: 'Edit details',
  PLAN: 'Plan ...',
  REMOVE_PLAN: 'Remove Plan ...',
  DUPLICATE: 'Duplicate',
  PARTIAL_MARK_COMPLETE: 'Part complete ...',
  MARK_COMPLETE: 'Mark complete',
  PUT_ON_HOLD: 'Put on hold',
  DEPENDENCY: 'Make dependent ...',
  FOLLOW_UP: 'Create follow up task ...',
  AUTO_RE_PLAN: 'Auto re-plan ...',
  MOVE: 'Move',
  COPY_LINK: 'Copy link',
  SHOW_ON_CALENDAR: 'Show on calendar',
  SHOW_ON_LIST: 'Show on List',
  EXPAND_ALL: 'Expand all',
  COLLAPSE_ALL: 'Collapse all',
  SECTION: 'Set as section',
  SKIP: 'Skip',
  DEFER: 'Defer',
  DELETE: 'Delete',
};

const optionsOfType: Readonly<Partial<Record<NodeMenuType, readonly MenuOption[]>>> = menus;

export const getMenuOptions = (type: NodeMenuType, isOnHold: boolean) =>
  (optionsOfType[type] ?? []).map((key) => ({
    key,
    text: key === 'PUT_ON_HOLD' && isOnHold ? 'Release hold' : optionTexts[key],
  }));

export const analyticsNames: Readonly<Partial<Record<MenuOption, string>>> = {
  PLAN: 'task_menu_plan_clicked',
  DUPLICATE: 'task_menu_duplicate_clicked',
  PARTIAL_MARK_COMPLETE: 'task_menu_partial_complete_clicked',
  DEPENDENCY: 'task_menu_mark_dependent_clicked',
  FOLLOW_UP: 'task_menu_create_follow_up_clicked',
  AUTO_RE_PLAN: 'task_menu_auto_replan_clicked',
  MOVE: 'task_menu_move_clicked',
  EXPAND_ALL: 'task_menu_expand_all_clicked',
  COLLAPSE_ALL: 'task_menu_collapse_all_clicked',
  SECTION: 'task_menu_set_section_clicked',
  DELETE: 'task_menu_delete_clicked',
};
