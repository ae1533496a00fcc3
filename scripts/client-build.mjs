// Builds the client; for phones, everything that their package holds.
import { cpSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { completePage } from './complete-page.mjs';
import { joinChunks } from './join-chunks.mjs';
import { withSlot } from './locks.mjs';
import { root, run } from './tools.mjs';

const phones = ['android', 'ios', 'android-workbench'];

/** The kinds of build, with their configurations in angular.json. */
export const configurations = {
  web: 'web',
  workbench: 'web,workbench',
  android: 'android',
  ios: 'ios',
  'android-workbench': 'android-workbench',
};
export const withoutTypeCheck = { NG_BUILD_TYPE_CHECK: '0' };

/** Takes the arguments of "ng build" and answers with its exit code. */
export async function buildClient(args, options) {
  const code = await run('ng', ['build', ...args], options);
  const named = args.flatMap(arg => arg.split(/[=,]/));
  // That one is for reading, with maps to the sources.
  if (code || named.includes('development')) return code;
  const kind = Object.keys(configurations).findLast(name => named.includes(name)) ?? 'web';
  await complete(kind, join(root, kind === 'web' ? 'dist' : `dist-${kind}`));
  return code;
}

/** A quick build, without type check and budgets, into a folder that isn't there yet. */
export async function buildDraft(kind, folder) {
  const output = `${folder}.output`;
  const args = ['--configuration', `${configurations[kind]},draft`, '--output-path', output, '--progress', 'false'];
  let log = '';
  const code = await withSlot(() =>
    run('ng', ['build', ...args], { env: withoutTypeCheck, write: text => (log += text) }),
  );
  if (code) throw new Error(`${log}The ${kind} build failed.`);
  if (phones.includes(kind)) {
    renameSync(join(output, 'browser'), join(output, 'viewer'));
    renameSync(output, folder);
  } else {
    renameSync(join(output, 'browser'), folder);
    rmSync(output, { recursive: true });
  }
  await complete(kind, folder);
  return folder;
}

async function complete(kind, folder) {
  const isPhone = phones.includes(kind);
  await joinChunks(isPhone ? join(folder, 'viewer') : folder);
  if (isPhone) completePackage(folder);
  else await completePage(folder);
}

/** The shell opens the start page; its own script comes with the package and serves both pages. */
function completePackage(folder) {
  cpSync(join(root, 'src', 'native', 'start-page'), folder, { recursive: true });
  const page = join(folder, 'viewer', 'index.html');
  const html = readFileSync(page, 'utf8');
  writeFileSync(page, html.replace('<script', '<script src="../shell.js"></script>\n    <script'));
}
