/*
 * Joins the slices into the one state of the app and passes every action to each of them.
 * `rootReducer` stands in front of the joined reducer to log the kind and to handle signing out,
 * which concerns all slices at once.
 */
import { combineReducers, type UnknownAction } from '@reduxjs/toolkit';
import { Logger } from '@/core/logging/logger';
import { ActionType } from './actionTypes';
import { applicationReducer } from './applicationSlice';
import { authReducer } from './authSlice';
import { calendarReducer } from './calendarSlice';
import { reducerOf } from './cases';
import { mobileApplicationReducer } from './deviceSlice';
import { eventReducer } from './eventSlice';
import { filterReducer } from './filterSlice';
import { planReducer } from './planSlice';
import { firebaseReducer, firestoreReducer } from './serviceSlices';
import type { RootState, TagState, TaskDetailsState } from './state';
import { taskReducer } from './taskSlice';
import { favoriteReducer, taskTreeReducer } from './treeSlices';

/**
 * The keys are the names under which `RootState` is read. When no slice changes, the former root
 * object comes back.
 */
const slices = combineReducers({
  authReducer,
  taskReducer,
  // Tags and notes live under their keys in `firestore`.
  tagReducer: reducerOf<TagState>({}, {}),
  filterReducer,
  applicationReducer,
  taskTreeReducer,
  favoriteReducer,
  planReducer,
  taskDetailsReducer: reducerOf<TaskDetailsState>({}, {}),
  eventReducer,
  calendarReducer,
  mobileApplicationReducer,
  firestore: firestoreReducer,
  firebase: firebaseReducer,
});

export function rootReducer(state: RootState | undefined, action: UnknownAction): RootState {
  Logger.consoleLog(action.type);
  // Given undefined, each slice falls back to its own initial state, so no data of the former
  // account stays in the store.
  return slices(action.type === ActionType.SIGNOUT_SUCCESS ? undefined : state, action);
}
