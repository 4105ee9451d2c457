import { recordOfDocument } from '@/core/arrival/takeIn';
import type { PriorityLevel, User } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getDefaultPriorityLevel, getPriorityMasterList, getSuggestionCount } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { opensAccountsHere, PRODUCTION, server } from '@/core/shared/configuration';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import { isDeepEqual } from '@/core/utils/equality';
import { MessageType } from '@/core/vocabulary';
import type { DocumentSnapshot } from '@/platform/documents/types';
import { unsubscribeListener } from './registry';

/** The document of a new account takes a moment. */
const LONGEST_WAIT = 10_000;
/** The cloud's accounts are set up by the web app. */
const notSetUp = 'Your account is not set up yet. Please start with the web app.';
const missingData =
  'Your data could not be found. Check your connection. If this device has cleared it, sign out and in again.';

/**
 * Follows the user's document, in place of whoever followed one before. `onMissing` hears that it has not come:
 * the listener has failed, or the database has answered without it, as it does while it cannot be reached. Where the
 * document doesn't exist, it hears that in words.
 */
export const loadUser =
  (uid: string, onUser: (user: User) => void = () => {}, onMissing?: (reason?: string) => void): Operation =>
  (dispatch, _getState, { getFirestore }) => {
    const { USERS } = collections;
    Logger.logInfo('loadUser', uid, 'load_user_call');
    ShareCodeValues.loggingTools.Sentry?.setUser({ id: uid });
    unsubscribeListener(USERS);
    Logger.logInfo('loadUser', uid, 'before_call_query', { collection: USERS, now: Date.now() });

    let former: User | null = null;
    let isTold = false;
    const isCurrent = () => ShareCodeValues.unsubscribe[USERS] === stop;
    const miss = (message: string, wait: number = LONGEST_WAIT) => {
      if (former || isTold) return;
      if (onMissing) {
        onMissing(message === notSetUp ? message : undefined);
        return;
      }
      isTold = true;
      setTimeout(() => {
        if (former || !isCurrent()) return;
        dispatch(setError({ error: { message }, type: MessageType.FATAL_ERROR }));
      }, wait);
    };
    const onSnapshot = ({ id, data, isUnconfirmed }: DocumentSnapshot) => {
      Logger.sendReadCount(USERS, 1, 'loadUser', uid);
      Logger.consoleLog('user snapshot listener fired');
      const user = data && recordOfDocument(USERS, { id, data });
      if (!user) {
        miss(data || isUnconfirmed || opensAccountsHere() ? missingData : notSetUp);
        return;
      }
      dispatch(takeSettings(user, former));
      former = user;
      onUser(user);
    };
    const stop = getFirestore().watchDocument(`${USERS}/${uid}`, onSnapshot, (error) => {
      Logger.logError('loadUser', uid, 'load_user_failed', { error });
      // What the device can't read now, it won't read in a moment.
      miss(error.message, error.code === 'unavailable' ? 0 : undefined);
    });
    ShareCodeValues.unsubscribe[USERS] = stop;
  };

/** What other slices keep of the user's document. */
const takeSettings =
  (user: User, former: User | null): Operation =>
  (dispatch, getState) => {
    const levels = user.priorityLevels && sortLevels(user.priorityLevels);
    const defaultLevel = user.schedulingPrefs?.defaultPriorityLevel;
    const changes = {
      ...(levels &&
        !isDeepEqual(levels, getPriorityMasterList(getState())) && { priorityMasterList: levels }),
      ...(defaultLevel &&
        defaultLevel !== getDefaultPriorityLevel(getState()) && { defaultPriorityLevel: defaultLevel }),
    };
    if (Object.keys(changes).length > 0) {
      dispatch({ type: ActionType.UPDATE_PRIORITY_MASTER_LIST, payload: changes });
    }

    ShareCodeValues.lastUpdateTimestampInData = Date.now();
    if (server !== PRODUCTION) console.log('lastUpdateTimestampInData in user repository is:', Date.now());

    // The app lowers its own count before the document follows, so an unrelated change must not raise it again.
    if (!former || schedulingInfoWasChanged(former, user)) {
      const suggestionCount = user.schedulingInfo?.suggestionCount || null;
      if (suggestionCount !== getSuggestionCount(getState())) {
        dispatch({ type: ActionType.UPDATE_SUGGESTION_COUNT, payload: { suggestionCount } });
      }
    }
    if (!getState().applicationReducer.onBoardingInProgress && !user.onBoardingInfo?.dismiss) {
      dispatch({ type: ActionType.ON_BOARDING_IN_PROGRESS, payload: { showOnBoardingButton: true } });
    }
  };

const sortLevels = (levels: readonly PriorityLevel[]) =>
  [...levels].sort((a, b) => a.priorityLevel - b.priorityLevel);

export const schedulingInfoWasChanged = (a: User | null | undefined, b: User | null | undefined): boolean =>
  !isDeepEqual(a?.schedulingInfo ?? {}, b?.schedulingInfo ?? {});
