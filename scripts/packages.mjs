// Installs what a fresh clone lacks.
import { join } from 'node:path';
import { withLock } from './locks.mjs';
import { changedAt, root, run } from './tools.mjs';

export function ensurePackages() {
  return withLock('packages', async () => {
    const installedAt = changedAt(join(root, 'node_modules', '.package-lock.json'));
    if (installedAt >= changedAt(join(root, 'package-lock.json'))) return;
    console.log('Installing the packages…');
    // "ci" empties the folder first, under the feet of whoever else works here.
    const command = installedAt ? ['install', '--no-save'] : ['ci'];
    if (await run('npm', [...command, '--loglevel=error'])) throw new Error('The packages could not be installed.');
  });
}
