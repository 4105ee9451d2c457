// Fails when an import runs upwards or sideways in the house. Imports of types count; tests may import anything.
import { posix } from 'node:path';
import ts from 'typescript';
import { readSources } from './lib.mjs';

/** Lowest first. The folders of one row stand side by side and don't know each other. */
const layers = [
  ['platform'],
  ['core'],
  ['queries'],
  ['model/changes'],
  ['model/tree'],
  ['model/recurrence'],
  ['model/events'],
  ['model/plans'],
  ['model/tasks'],
  ['model/views'],
  ['services/sessions'],
  ['services'],
  ['priorities'],
  ['data'],
  ['operations', 'scheduler'],
  ['ui/kit'],
  ['ui/shell', 'ui/phrases'],
  ['ui/lists'],
  ['ui/shared'],
  ['ui/editor', 'ui/plans', 'ui/recurrence', 'ui/calendar', 'ui/filters'],
  ['ui/app'],
  ['start'],
];

const rooms = layers.flatMap((folders, level) => folders.map((folder) => ({ folder, level })));
const findRoom = (path) => rooms.find(({ folder }) => `${path}/`.startsWith(`${folder}/`));

function findFault(file, name) {
  const from = findRoom(file);
  if (!from) return 'This folder has no place in scripts/layers.mjs.';
  if (name.startsWith('@tests/')) return 'Only tests use what supports tests.';
  if (name.startsWith('../')) return 'Import other folders through "@/".';
  if (name.startsWith('temporal-polyfill') && !file.startsWith('core/dates/')) {
    return 'All date arithmetic lives in core/dates.';
  }
  if (!name.startsWith('@/')) return undefined;
  const to = findRoom(name.slice(2));
  if (!to || to === from || from.folder === 'start') return undefined;
  if (to.level >= from.level) return `${to.folder} is not below ${from.folder}.`;
  if (to.folder === 'scheduler') return 'Only start knows the scheduler.';
  if (to.folder === 'platform' && posix.basename(name) !== 'types') {
    return 'Take only types from the platform; start hands over the objects.';
  }
  return undefined;
}

const faults = readSources().flatMap(({ file, text }) =>
  ts.preProcessFile(text).importedFiles.flatMap(({ fileName }) => {
    const fault = findFault(file, fileName);
    return fault ? [`src/${file} imports ${fileName}: ${fault}`] : [];
  }),
);
for (const fault of faults) console.error(fault);
process.exit(faults.length === 0 ? 0 : 1);
