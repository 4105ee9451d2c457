import type { Operation } from '@/core/store/operation';
import { toggleShowFullPageSpinner } from '@/core/uiState/actions';

/** For as long as the operation itself takes. Its write can take hours, and nobody waits for that. */
export const withSpinner =
  <Result>(operation: Operation<Result>): Operation<Result> =>
  (dispatch) => {
    dispatch(toggleShowFullPageSpinner(true));
    try {
      return dispatch(operation);
    } finally {
      dispatch(toggleShowFullPageSpinner(false));
    }
  };
