/**
 * The names of the database collections and of the store keys under which listener results are filed.
 * Several keys can show one collection: "completedTasks" holds documents of "tasks".
 */
export const collections = {
  TASKS: 'tasks',
  TAGS: 'tags',
  USERS: 'users',
  PLANS: 'plans',
  EVENTS: 'events',
  TASK_DETAILS: 'taskDetails',
  TIME_MAPS: 'timemaps',
  BUDGETS: 'budgets',
  ADVANCED_FILTERS: 'filters',
  PLAN_HISTORY: 'planHistory',
  COMPLETED_TASKS: 'completedTasks',
  HEADER_DETAILS: 'headerDetails',
  SUB_TASKS: 'subTasks',
  FILTERED_TASKS: 'filteredTasks',
  FAVORITES: 'favorites',
  DIRECT_PLANS: 'directPlans',
  PARENT_PLAN: 'parentPlans',
} as const;
