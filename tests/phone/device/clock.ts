import { setImmediate as nextTurn } from 'node:timers/promises';

interface Timer {
  at: number;
  readonly every: number | undefined;
  readonly call: () => void;
}

const FRAME = 1000 / 60;

/**
 * The time of a phone, which passes only while a test waits: minutes of use take seconds, and the same steps always
 * meet the same timers.
 */
export function createClock(start: number) {
  const timers = new Map<number, Timer>();
  let time = start;
  let lastId = 0;

  function add(call: () => void, delay: number, isRepeated = false): number {
    const wait = Math.max(Number(delay) || 0, isRepeated ? 1 : 0);
    lastId += 1;
    timers.set(lastId, { at: time + wait, every: isRepeated ? wait : undefined, call });
    return lastId;
  }

  function takeNext(end: number): Timer | undefined {
    let next: [number, Timer] | undefined;
    for (const entry of timers) if (entry[1].at <= end && !(next && next[1].at <= entry[1].at)) next = entry;
    if (!next) return undefined;
    const [id, timer] = next;
    time = Math.max(time, timer.at);
    if (timer.every === undefined) timers.delete(id);
    else timer.at = time + timer.every;
    return timer;
  }

  return {
    now: () => time,
    add,
    addFrame: (call: () => void) => add(call, FRAME),
    remove: (id: number) => void timers.delete(id),
    async wait(duration: number): Promise<void> {
      const end = time + duration;
      for (;;) {
        // What was promised comes before the next timer.
        await nextTurn();
        const timer = takeNext(end);
        if (!timer) break;
        timer.call();
      }
      time = end;
    },
    stop: () => timers.clear(),
  };
}

export type Clock = ReturnType<typeof createClock>;
