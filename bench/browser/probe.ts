/** A step of the user, as the page sees it begin and end. */
export interface Watch {
  /** The event that begins it, or the delay of the app's timer whose end does. */
  readonly from: 'pointerdown' | 'pointerup' | 'keydown' | number;
  /** So many timers of that delay follow one another; 1 when left out. The end of the last one counts. */
  readonly waits?: number;
  /** It ends with the first frame that is painted once something matches. */
  readonly until: string;
  /** It ends once nothing matches, or once the text of the matches is another. */
  readonly is?: 'gone' | 'changed';
}

declare global {
  var probe: {
    /** Milliseconds from the page's request to its first painted row. */
    readonly opened: Promise<number>;
    watch(step: Watch): void;
    spread(): void;
  };
}

/**
 * Runs in the page before the app does, and so may use nothing from outside itself. For each time stamp the
 * browser reports the processor time that the page's thread has used so far.
 */
export function installProbe(): void {
  const afterPaint = (action: () => void) =>
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = action;
      port2.postMessage(null);
    });

  function whenPainted(isShown: () => boolean, action: () => void) {
    const observer = new MutationObserver(look);
    function look() {
      if (!isShown()) return;
      observer.disconnect();
      afterPaint(action);
    }
    observer.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
    look();
  }

  let awaited: { readonly delay: number; readonly begin: () => void; waits: number } | undefined;
  const { setTimeout } = window;
  Object.assign(window, {
    setTimeout(action: () => void, delay?: number, ...rest: unknown[]) {
      const step = awaited;
      if (!step || step.delay !== delay) return setTimeout(action, delay, ...rest);
      return setTimeout(() => {
        step.waits -= 1;
        if (awaited === step && step.waits === 0) step.begin();
        action();
      }, delay);
    },
  });

  let wide: object | undefined;
  globalThis.probe = {
    opened: new Promise((resolve) =>
      whenPainted(
        () => document.querySelector('[data-testid="row"]') !== null,
        () => resolve(performance.now()),
      ),
    ),
    watch({ from, waits = 1, until, is }) {
      const read = () => Array.from(document.querySelectorAll(until), (match) => match.textContent).join();
      const before = read();
      const isShown = () =>
        is === 'changed' ? read() !== before : (document.querySelector(until) === null) === (is === 'gone');
      const begin = () => {
        awaited = undefined;
        console.timeStamp('begin');
        whenPainted(isShown, () => console.timeStamp('end'));
      };
      if (typeof from === 'number') awaited = { delay: from, begin, waits };
      else addEventListener(from, begin, { capture: true, once: true });
    },
    spread() {
      wide ??= Object.fromEntries(
        Array.from({ length: 20_000 }, (_, index) => [`task${index}`.padEnd(20, 'x'), {}]),
      );
      console.timeStamp('begin');
      wide = { ...wide };
      console.timeStamp('end');
    },
  };
}
