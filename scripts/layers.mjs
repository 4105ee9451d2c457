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

const sources = readSources();
const texts = new Map(sources.map(({ file, text }) => [file, text]));

/** What only other clients use lies in files and folders of this name. */
const isForOthers = (path) => /(^|\/)otherClients(\/|\.|$)/.test(path);
const namesForOthers = new Map();
for (const { file, text } of sources.filter(({ file }) => isForOthers(file))) {
  const [folder] = file.split('/otherClients');
  const names = text.matchAll(/^export (?:async )?(?:const|function|class) (\w+)/gm);
  namesForOthers.set(folder, [...(namesForOthers.get(folder) ?? []), ...[...names].map(([, name]) => name)]);
}

/** An index may hand them on, and then doesn't mention them itself. */
function findUseForOthers({ file, text }) {
  if (isForOthers(file)) return [];
  const imports = text.matchAll(/^import ([^;]*?) from '(?:@|(\.))\/([^']+)';/gm);
  return [...imports].flatMap(([, items, isNear, path]) => {
    const module = isNear ? posix.join(posix.dirname(file), path) : path;
    if (isForOthers(module)) return [module];
    const isFile = texts.has(`${module}.ts`);
    const own = texts.get(isFile ? `${module}.ts` : `${module}/index.ts`) ?? '';
    const names = namesForOthers.get(isFile ? posix.dirname(module) : module) ?? [];
    const taken = new Set(items.match(/\w+/g));
    return names.filter((name) => taken.has(name) && !new RegExp(`\\b${name}\\b`).test(own));
  });
}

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
  if (from.folder === 'ui/kit' && to.folder === 'operations')
    return 'The kit takes handlers for what is written.';
  if (to.folder === 'platform' && posix.basename(name) !== 'types') {
    return 'Take only types from the platform; start hands over the objects.';
  }
  return undefined;
}

/** All else goes through the write path, which checks what is written and reports what became of it. */
const mayWrite = /^(?:data\/persistence|platform|start)\//;

const faults = sources.flatMap((source) => [
  ...ts.preProcessFile(source.text).importedFiles.flatMap(({ fileName }) => {
    const fault = findFault(source.file, fileName);
    return fault ? [`src/${source.file} imports ${fileName}: ${fault}`] : [];
  }),
  ...(/\.batch\(\)/.test(source.text) && !mayWrite.test(source.file)
    ? [`src/${source.file} writes past data/persistence.`]
    : []),
  ...findUseForOthers(source).map(
    (name) => `src/${source.file} uses ${name}, which is only for other clients.`,
  ),
]);
for (const fault of faults) console.error(fault);
process.exit(faults.length === 0 ? 0 : 1);
