/** A browser scrolls by itself, and its elements don't know these props. */
export const phoneScrolling = {};
