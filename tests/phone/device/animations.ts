import type { Clock } from './clock';
import type { Engine } from './engine';

interface Animation {
  readonly toValue: number;
  readonly frames?: readonly number[];
}
type End = (result: object) => void;

/** The native half of React Native's animations: they take their time, and then stand at their end. */
export function createAnimations(clock: Clock, { give }: Engine) {
  const running = new Map<number, { readonly timer: number; readonly end: End }>();
  return {
    startAnimatingNode(id: number, _node: number, { toValue, frames = [] }: Animation, end: End) {
      const finish = () => {
        running.delete(id);
        end(give({ finished: true, value: toValue, offset: 0 }));
      };
      running.set(id, { timer: clock.add(finish, (frames.length * 1000) / 60), end });
    },
    stopAnimation(id: number) {
      const animation = running.get(id);
      if (!animation) return;
      clock.remove(animation.timer);
      running.delete(id);
      animation.end(give({ finished: false }));
    },
  };
}

/** Stands for the engine of worklets. What they animate does not move. */
export function createWorklets(): object {
  return new Proxy(() => {}, {
    get(target, key) {
      if (key === Symbol.toPrimitive) return () => 0;
      if (key === 'then') return undefined;
      return key === 'prototype' ? Reflect.get(target, key) : createWorklets();
    },
    apply: createWorklets,
    construct: createWorklets,
  });
}
