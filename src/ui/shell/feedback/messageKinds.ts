import { namesOf } from '@/core/vocabulary';

/** The `type` of the alert that a screen asks for. */
export const alertType = namesOf(
  'DELETE_PLAN',
  'TURN_OFF_INHERITED_PLAN',
  'ERROR_MESSAGE',
  'CONFIRMATION_POPUP',
  'ADD_EDIT_TIME_MAP_POPUP',
);

export const NotificationKind = {
  ERROR: 'error',
  INFO: 'info',
  SUCCESS: 'success',
  WARNING: 'warning',
  TOP_NOTIFICATION: 'topNotification',
} as const;
