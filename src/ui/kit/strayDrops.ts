// A phone's app has no page that could be replaced.
export {};
