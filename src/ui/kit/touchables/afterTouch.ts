// A phone does nothing more after a touch.
export {};
