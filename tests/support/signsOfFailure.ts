/**
 * What a value that was never meant for the user looks like on screen. The bare "data integrity error." is the
 * answer to deferring an event without a task.
 */
export const signsOfFailure =
  /\bundefined\b|\bNaN\b|Invalid date|\[object |Cannot read|is not a function|data integrity error[^.]/i;
