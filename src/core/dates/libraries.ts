import * as recurrenceRules from 'rrule';
import * as dateLibrary from './functions';

/** The libraries for screens that build dates and recurrence rules themselves. */
export { dateLibrary, recurrenceRules };

export function getMoment(): typeof dateLibrary {
  return dateLibrary;
}
