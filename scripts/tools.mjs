// What the other scripts share: running the project's tools, and installing what a fresh clone lacks.
import { spawn } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

export async function ensurePackages() {
  const installed = join(root, 'node_modules', '.package-lock.json');
  if (existsSync(installed) && changedAt(installed) >= changedAt(join(root, 'package-lock.json'))) return;
  console.log('Installing the packages…');
  if (await run('npm', ['ci', '--loglevel=error'])) throw new Error('The packages could not be installed.');
}

/** Answers with the command's exit code. */
export function run(command, args, options) {
  return new Promise((resolve, reject) => {
    start(command, args, options)
      .on('error', reject)
      .on('close', code => resolve(code ?? 1));
  });
}

export function start(command, args, { env = {}, stdio = 'inherit' } = {}) {
  const path = [join(root, 'node_modules', '.bin'), process.env.PATH].join(delimiter);
  return spawn(command, args, {
    cwd: root,
    env: {
      ...process.env,
      PATH: path,
      NG_CLI_ANALYTICS: 'false',
      // Joins the thirty pieces that the first download would come in.
      NG_BUILD_OPTIMIZE_CHUNKS: 'true',
      ...env,
    },
    stdio,
    shell: process.platform === 'win32',
  });
}

/** When a file, or the newest one in a folder, was changed. */
export function changedAt(path) {
  const stats = statSync(path);
  if (!stats.isDirectory()) return stats.mtimeMs;
  return readdirSync(path).reduce((newest, name) => Math.max(newest, changedAt(join(path, name))), stats.mtimeMs);
}
