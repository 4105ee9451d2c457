import type { Phone } from './phone';

/** The name of a button to press, or something else to do. */
type Step = string | RegExp | ((phone: Phone) => Promise<unknown>);

interface Way {
  /** The steps from what lies below. */
  readonly way: readonly Step[];
  /** A text that only this popup has. */
  readonly sign: string | RegExp;
  /** The popups that open from this one, and lie above it. */
  readonly above?: Ways;
}
export type Ways = readonly Way[];

const text =
  (name: string): Step =>
  (phone) =>
    phone.pressText(name);
const select: Step = (phone) => phone.swipe('Jog', 150);
const repeatDaily = ['No plan', 'Set to repeat ...', 'Next', 'Next', 'Finish'];

/** The way to each popup, from an outline that has the scheduled task "Paint" and the task "Jog". */
export const popUps: Ways = [
  { way: ['Filter'], sign: 'Filter Tasks' },
  { way: ['Search'], sign: 'SAVE FILTER' },
  { way: [select, 'Edit selected tasks'], sign: '1 tasks selected' },
  {
    way: [text('Paint')],
    sign: 'Med',
    above: [
      { way: ['Task menu', 'Move'], sign: 'Move to:' },
      { way: ['Task menu', 'Part complete ...'], sign: 'Partial Complete' },
    ],
  },
  {
    way: [text('Paint'), 'Edit task'],
    sign: 'More options',
    above: [
      { way: ['More options', 'Add color'], sign: 'Pick a color' },
      { way: ['No Tags'], sign: 'Select Tags' },
      { way: ['1 hr'], sign: 'Set task duration' },
      { way: ['Add note'], sign: 'Add Note' },
      {
        way: ['Scheduled'],
        sign: 'Scheduled for',
        above: [{ way: ['Defer'], sign: 'Defer until ...' }],
      },
      { way: ['Scheduled', /^Edit 1 hr/], sign: 'Delete Plan' },
    ],
  },
  { way: ['Add', 'AddEvent'], sign: 'Sideline' },
  {
    way: [text('Jog')],
    sign: 'No plan',
    above: [{ way: ['No plan', 'Set to repeat ...'], sign: 'Next' }],
  },
  {
    way: [text('Jog'), ...repeatDaily],
    sign: 'Every day',
    above: [
      { way: ['Every day', 'SESSIONS ...'], sign: 'Sessions' },
      { way: ['Every day', 'PAUSE ...'], sign: /pause/i },
    ],
  },
];
