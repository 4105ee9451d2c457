import { expect, test } from 'vitest';
import { createRandom } from '../../support/contractCases';
import { signsOfFailure } from '../../support/signsOfFailure';
import { createDisk } from './disk';
import type { PhonePlatform } from './measures';
import { getLabel, isButton, isField, type Node } from './nodes';
import { startPhone } from './phone';
import { addTask, signIn } from './steps';

/** HANDS_SEED chooses other steps, and HANDS_STEPS more of them. */
const seed = Number(process.env.HANDS_SEED ?? 1);
const steps = Number(process.env.HANDS_STEPS ?? 1000);

const tasks = ['Paint today 1h', 'Call mom tomorrow 1h', 'Jog every day 30m', 'Dentist friday at 3'];
const texts = ['Buy milk tomorrow 2h', 'Gym every monday at 6pm', 'next week', 'x', '', '12', '-1', '🙂 é'];

test.each<PhonePlatform>(['android', 'ios'])(
  `random hands break nothing on %s (HANDS_SEED=${seed})`,
  async (platform) => {
    const random = createRandom(seed);
    const disk = createDisk();
    let phone = startPhone({ platform, disk, time: Date.parse('2030-03-05T10:17'), seed });
    const log: string[] = [];

    /** Touches one of the buttons that can be reached. */
    async function touch(
      movement: { readonly holdTime?: number; readonly x?: number; readonly y?: number } = {},
    ) {
      const isWanted = (node: Node) => isButton(node) && !/^(Sign Out|login)$/.test(getLabel(node));
      const buttons = phone.front().filter(isWanted);
      while (buttons.length > 0) {
        const [button] = buttons.splice(random.below(buttons.length), 1);
        if (!button || !phone.isReachable(button)) continue;
        log.push(`${log.pop()} "${getLabel(button).slice(0, 40)}"`);
        return phone.touch({ start: phone.getCenter(button), ...movement });
      }
    }
    async function type() {
      const field = phone.front().filter(isField).find(phone.isReachable);
      if (field) await phone.type(field, random.pick(texts));
    }
    async function restart() {
      phone.kill();
      phone = startPhone({ platform, disk, time: phone.now() + 60_000, seed: seed + log.length });
      await phone.findButton('Open navigation');
    }
    const within = (reach: number) => random.below(2 * reach + 1) - reach;
    /** Each step with how often it is taken among a hundred. */
    const repertoire: Readonly<Record<string, readonly [number, () => Promise<unknown>]>> = {
      tap: [72, touch],
      hold: [3, () => touch({ holdTime: 600 })],
      swipe: [4, () => touch({ holdTime: 20, x: within(200), y: within(5) })],
      drag: [3, () => touch({ holdTime: 600, x: within(50), y: within(200) })],
      type: [8, type],
      back: [9, () => phone.goBack()],
      restart: [1, restart],
    };
    const lots = Object.entries(repertoire).flatMap(([name, [weight, step]]) =>
      Array.from({ length: weight }, () => ({ name, step })),
    );

    async function takeStep() {
      const dialog = phone.system.dialogs.at(-1);
      const { name, step } = dialog
        ? { name: 'answer', step: () => phone.press(random.pick([...dialog.answers.keys()])) }
        : random.pick(lots);
      log.push(name);
      await step();
      await phone.wait(100 + random.below(600));
      await phone.until(
        'The screen stays blank',
        () => phone.system.dialogs[0] ?? phone.front().find(isButton),
      );
      expect(phone.system.errors).toEqual([]);
      expect(phone.getTexts().join('\n')).not.toMatch(signsOfFailure);
    }

    try {
      await signIn(phone);
      for (const task of tasks) await addTask(phone, task);
      for (let count = 0; count < steps; count++) await takeStep();
    } catch (cause) {
      throw new Error(['After', ...log.slice(-40), ...phone.system.errors].join('\n'), { cause });
    } finally {
      phone.kill();
      disk.remove();
    }
  },
  600_000,
);
