// What the other scripts share: running the project's tools, and looking at its files.
import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** What the tools keep for themselves; git ignores it. */
export const workFolder = join(root, '.work');

const day = 24 * 60 * 60 * 1000;

const children = new Set();
process.on('exit', () => children.forEach(child => child.kill()));
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(1));

/** Answers with the command's exit code. */
export function run(command, args, options) {
  return new Promise((resolve, reject) => {
    start(command, args, options)
      .on('error', reject)
      .on('close', code => resolve(code ?? 1));
  });
}

/** The command ends with this process at the latest. `write` takes its output in the terminal's place. */
export function start(command, args, { env = {}, write } = {}) {
  const path = [join(root, 'node_modules', '.bin'), process.env.PATH].join(delimiter);
  const child = spawn(command, args, {
    cwd: root,
    env: {
      ...process.env,
      PATH: path,
      NG_CLI_ANALYTICS: 'false',
      // Joins the thirty pieces that the first download would come in.
      NG_BUILD_OPTIMIZE_CHUNKS: 'true',
      ...(write && !process.stdout.isTTY && { NO_COLOR: '1' }),
      ...env,
    },
    stdio: write ? ['ignore', 'pipe', 'pipe'] : 'inherit',
    shell: process.platform === 'win32',
  });
  if (write) for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', write);
  children.add(child);
  return child.on('close', () => children.delete(child));
}

/** The file itself, or all files in a folder; none when it isn't there. */
export function filesIn(path) {
  const stats = statSync(path, { throwIfNoEntry: false });
  if (!stats) return [];
  return stats.isDirectory() ? readdirSync(path).flatMap(name => filesIn(join(path, name))) : [path];
}

/** When a file, or the newest one in a folder, was changed; 0 when there is none. */
export function changedAt(path) {
  const times = filesIn(path).map(file => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0);
  return times.reduce((newest, time) => Math.max(newest, time), 0);
}

/** Of what runs have left in a folder, a day's worth is kept. */
export function removeOutdated(folder) {
  for (const name of existsSync(folder) ? readdirSync(folder) : []) {
    const path = join(folder, name);
    const stats = statSync(path, { throwIfNoEntry: false });
    if (stats && Date.now() - stats.mtimeMs > day) rmSync(path, { recursive: true, force: true });
  }
}

/** A folder that is this process's alone, and goes with it. */
export function ownFolder() {
  const runs = join(workFolder, 'runs');
  const folder = join(runs, String(process.pid));
  const remove = path => rmSync(path, { recursive: true, force: true, maxRetries: 3 });
  remove(folder);
  mkdirSync(folder, { recursive: true });
  for (const pid of readdirSync(runs)) if (!isAlive(Number(pid))) remove(join(runs, pid));
  process.on('exit', () => remove(folder));
  return folder;
}

function isAlive(pid) {
  try {
    return process.kill(pid, 0);
  } catch (error) {
    return error.code === 'EPERM';
  }
}

/** Nobody ever reads half of it. The draft lies where no build looks. */
export function replaceFile(path, content) {
  const draft = join(root, 'node_modules', `.draft-${process.pid}`);
  writeFileSync(draft, content);
  renameSync(draft, path);
}

export function giveUp(message) {
  console.error(message);
  process.exit(1);
}
