import { Logger } from '@/core/logging/logger';
import { ApiService } from '@/core/rest/apiService';
import { getIdToken } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { isArray, isObject } from '@/core/utils';
import { ServiceMessages } from '@/model/changes/messages';
import { type MaybeId, reportRefusal } from '@/operations/commands';
import { setCycles } from '@/operations/frame';

/** Asks the server whether tasks now wait for each other in a circle. The user hears only of one that it finds. */
export const checkForCycles =
  (service: string, taskId: MaybeId, failureName = 'check_cycle_error'): Operation<Promise<void>> =>
  async (dispatch, getState, { getFirebase }) => {
    const { uid } = getState().firebase.auth;
    try {
      const { data } = await ApiService.checkSequenceAndDependenciesValidation(() =>
        getIdToken(getFirebase()),
      );
      const cycles = isObject(data) && 'cycles' in data && isArray(data.cycles) ? data.cycles : [];
      if (cycles.length === 0 || getState().firebase.auth.uid !== uid) return;
      dispatch(reportRefusal(ServiceMessages.errorForCycles));
      dispatch(setCycles(cycles));
    } catch (error) {
      Logger.logError(service, taskId ?? null, failureName, { error });
    }
  };
