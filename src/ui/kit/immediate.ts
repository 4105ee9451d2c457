// Phones have `setImmediate` themselves.
export {};
