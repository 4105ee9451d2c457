// Checks the types once for each platform, since a bundler takes another file where one is named for its platform.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { basename, join } from 'node:path';
import ts from 'typescript';
import { root } from './lib.mjs';

/** As the bundler looks for them. */
const suffixes = {
  web: ['.web', ''],
  android: ['.android', '.native', ''],
  ios: ['.ios', '.native', ''],
};

function checkAs(platform) {
  const { config } = ts.readConfigFile(join(root, 'tsconfig.json'), ts.sys.readFile);
  const { options, fileNames } = ts.parseJsonConfigFileContent(config, ts.sys, root);
  const ownOptions = { ...options, moduleSuffixes: suffixes[platform] };
  const host = ts.createCompilerHost(options);
  const [packages, own] = [options, ownOptions].map((settings) =>
    ts.createModuleResolutionCache(root, host.getCanonicalFileName, settings),
  );
  const resolveOwn = (name, from) => ts.resolveModuleName(name, from, ownOptions, host, own);
  // Packages keep the types that they show by default: those for the browser are often unfinished.
  host.resolveModuleNameLiterals = (names, from, redirect, _options, source) =>
    names.map((name) =>
      /^(\.|@\/|@tests\/)/.test(name.text) && !from.includes('/node_modules/')
        ? resolveOwn(name.text, from)
        : ts.resolveModuleName(
            name.text,
            from,
            options,
            host,
            packages,
            redirect,
            ts.getModeForUsageLocation(source, name, options),
          ),
    );

  const isTaken = (file) => {
    const [name] = basename(file).split(/(?:\.(?:web|native|android|ios))?\.tsx?$/);
    const { resolvedModule } = resolveOwn(`./${name}`, file);
    return !/\.tsx?$/.test(file) || resolvedModule?.resolvedFileName === file;
  };
  // All tests but the phones' run with the browser's files.
  const isForBrowser = (file) =>
    /^(bench\/|tests\/(?!phone\/)|src\/.*\.test\.)/.test(file.slice(root.length + 1));
  const rootNames = fileNames.filter((file) => isTaken(file) && (platform === 'web' || !isForBrowser(file)));
  const faults = ts.getPreEmitDiagnostics(ts.createProgram({ rootNames, options, host }));
  if (faults.length === 0) return 0;
  console.error(`As on ${platform}:\n${ts.formatDiagnosticsWithColorAndContext(faults, host)}`);
  return 1;
}

const [platform] = process.argv.slice(2);
if (platform) process.exitCode = checkAs(platform);
else {
  const checks = Object.keys(suffixes).map((name) =>
    once(spawn(process.execPath, [import.meta.filename, name], { stdio: 'inherit' }), 'exit'),
  );
  const statuses = await Promise.all(checks);
  process.exitCode = statuses.every(([status]) => status === 0) ? 0 : 1;
}
