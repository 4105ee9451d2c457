/** A phone follows a finger's press itself. */
export const hasSlippedOff = (): boolean => false;
/** A phone's keyboard is raised by whatever field takes the focus, and covers what a popup offers. */
export const isAtDesk = (): boolean => false;
