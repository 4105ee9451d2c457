import * as actions from './actions';
import { applyActionOnSessionId, updateTimeFrameOfSession } from './exceptionChanges';
import { getSessionProps, getSessionRemainingTime } from './exceptions';
import { generateSessionIdsInTimeFrame, getUsefulTimeFrame } from './generate';
import * as labels from './labels';
import {
  createPatternFromRecurringComponentData,
  createRule,
  getFistDayOfWeek,
  getInterval,
} from './pattern';
import * as periodic from './periodic';
import * as reading from './readPattern';
import * as texts from './ruleText';
import { generateSessionIdsAndMergeWithRecurrenceInfo } from './sessionList';
import {
  getShapeAndStatusAccordingLastSessionInScheduling,
  getStatusOfSessionAccordingLastSession,
} from './status';
import { getEndOfSession, getStartAndEndDateAndEpochOfSession, isDeScheduledItem } from './timeFrame';
import * as wizardData from './wizardData';

/** Everything about recurrence as one object. A module that needs a single function imports that function. */
export const RecurrenceService = {
  ...wizardData,
  ...reading,
  ...texts,
  ...labels,
  ...periodic,
  ...actions,
  createPatternFromRecurringComponentData,
  createRule,
  getFistDayOfWeek,
  getInterval,
  getUsefulTimeFrame,
  generateSessionIdsInTimeFrame,
  generateSessionIdsAndMergeWithRecurrenceInfo,
  getSessionProps,
  getSessionRemainingTime,
  applyActionOnSessionId,
  updateTimeFrameOfSession,
  getEndOfSession,
  getStartAndEndDateAndEpochOfSession,
  isDeScheduledItem,
  getShapeAndStatusAccordingLastSessionInScheduling,
  _getStatusOfSessionAccordingLastSession: getStatusOfSessionAccordingLastSession,
};
