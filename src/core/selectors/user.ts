/*
 * Reads the signed-in user's settings, nodes and breadcrumbs. There are two families of readers:
 * those made with userField take the user's document itself, and those made with field take the
 * root state. A caller with only the state gets the document from getUser or getUserById first and
 * passes it on to the first family.
 */
import type { User } from '@/core/documents';
import { anyEmpty, gettersOf, noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { withId } from './documents';

/**
 * The document may be null or undefined, so these can be called before the user is loaded.
 */
const userField = gettersOf<User | null | undefined>();

export const getDateFormat = userField('calendarSettings.dateFormat');
export const getTimeFormat = userField('calendarSettings.timeFormat');
export const getTimeZone = userField('calendarSettings.timezone');
export const getStartDayOfWeek = userField('calendarSettings.startDayOfWeek');
/** Minutes. */
export const getSlotLength = userField('schedulingPrefs.slotLength');
export const getDefaultBudget = userField('schedulingPrefs.defaultBudget');

const field = gettersOf<RootState>();

export const getUser = field('authReducer.user');
export const getRootNodeId = field('authReducer.user.rootNode');
export const getInboxNodeId = field('authReducer.user.inboxNode', null);
export const getTutorialNode = field('authReducer.user.tutorialNode', null);
export const getProductTourNode = field('authReducer.user.productTourNode', null);
export const getBreadCrumbsStack = field('authReducer.breadCrumbsStack', noItems, anyEmpty);

/**
 * An empty stack gives false.
 */
export const getIsInboxInBreadCrumb = (state: RootState): boolean =>
  getBreadCrumbsStack(state).some((task) => task.isInbox);

/** The user's document, under the id of who is signed in. */
export function getUserById(state: RootState): User | null | undefined {
  Logger.consoleLog('called', 'selectors', 'getUserById');
  const uid = state.firebase?.auth?.uid;
  // With a uid and no document yet, withId gives a record of the uid alone. Without a uid the
  // stored document is passed on as it is, null or undefined included.
  return uid ? withId(getUser(state), uid) : getUser(state);
}

/** A new account has no calendar settings until the server has set it up. */
export const getIsUserLogin = (state: RootState): boolean =>
  Boolean(state.firebase?.auth?.uid && getUser(state)?.calendarSettings);
