// Builds the client; for phones, everything that their package holds.
import { cpSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root, run } from './tools.mjs';

const phones = ['android', 'ios'];

/** Takes the arguments of "ng build" and answers with its exit code. */
export async function buildClient(args) {
  const code = await run('ng', ['build', ...args]);
  const phone = phones.find(name => args.includes(name) || args.includes(`--configuration=${name}`));
  if (!code && phone) completePackage(join(root, `dist-${phone}`));
  return code;
}

/** The shell opens the start page; its own script comes with the package and serves both pages. */
function completePackage(folder) {
  cpSync(join(root, 'src', 'native', 'start-page'), folder, { recursive: true });
  const page = join(folder, 'viewer', 'index.html');
  const html = readFileSync(page, 'utf8');
  writeFileSync(page, html.replace('<script', '<script src="../shell.js"></script>\n    <script'));
}
