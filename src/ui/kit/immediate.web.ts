// React waits for a message of its own channel to go on drawing. Safari carries those through a process that it may
// end, and then React would wait for ever. Where there is `setImmediate`, it takes that instead. This one rests on
// what a window posts to itself, which stays in the page.
if (navigator.vendor.startsWith('Apple')) {
  const waiting = new Map<number, () => void>();
  let count = 0;
  window.addEventListener('message', ({ source, data }) => {
    if (source !== window) return;
    const run = waiting.get(data);
    waiting.delete(data);
    run?.();
  });
  Object.assign(window, {
    setImmediate(run: () => void): number {
      count += 1;
      waiting.set(count, run);
      window.postMessage(count);
      return count;
    },
    clearImmediate: (id: number) => waiting.delete(id),
  });
}
