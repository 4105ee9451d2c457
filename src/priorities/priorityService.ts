import * as items from './items';
import * as levels from './levels';
import {
  getEffectivePriority,
  getEndNumberOfPriorityLevel,
  getPriorityWithCreationDate,
  getStartNumberOfPriorityLevel,
} from './numbers';
import * as writes from './writes';

/** Everything about priorities as one object. A module that needs a single function imports that function. */
export const PriorityService = {
  ...items,
  ...levels,
  ...writes,
  getStartNumberOfPriorityLevel,
  getEndNumberOfPriorityLevel,
  getPriorityWithCreationDate,
  calculateCombinationOfPriorityValues: getEffectivePriority,
};
