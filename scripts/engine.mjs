// Fails on what the type check and Node accept, but the phones' engine lacks or does slowly.
import { readSources } from './lib.mjs';

const lacking = [
  /\.(toSorted|groupBy|fromAsync|formatRange|localeCompare)\(/,
  /\bFinalizationRegistry\b/,
  /\bIntl\.(Segmenter|PluralRules|RelativeTimeFormat|ListFormat)\b/,
  // Iterator helpers. `Object.keys(…)` and its kind take an argument, and give a list.
  /\.(keys|values|entries)\(\)\s*\.(map|filter|flatMap|find|some|every|reduce|forEach|take|drop|toArray)\(/,
  /\/[dgimsy]*v[dgimsy]*\.(test|exec)\(/,
];

const faults = readSources().flatMap(({ file, text }) =>
  lacking.flatMap((pattern) => {
    const found = pattern.exec(text);
    return found ? [`src/${file}: "${found[0]}" is not for the phones' engine.`] : [];
  }),
);
for (const fault of faults) console.error(fault);
process.exit(faults.length === 0 ? 0 : 1);
