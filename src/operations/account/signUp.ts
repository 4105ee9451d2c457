import { ActionType } from '@/core/store/actionTypes';

export const clearAuthenticationError = () => ({ type: ActionType.CLEAR_AUTHENTICATION_ERROR });
