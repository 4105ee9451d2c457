/** Asked of the browser itself: the phones' animation library is left out of its build. */
export const useReducedMotion = (): boolean => window.matchMedia('(prefers-reduced-motion: reduce)').matches;
