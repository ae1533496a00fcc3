// npm run serve [-- android | ios] [--fresh] [--port 4300] [--size large]: a copy of the last good build, with a stand-in of its own.
import { createServer } from 'node:net';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { buildDraft, configurations } from './client-build.mjs';
import { writeDemoTexts } from './demo-texts.mjs';
import { ensurePackages } from './packages.mjs';
import { giveUp, ownFolder, run } from './tools.mjs';
import { obtainBuild } from './watched-build.mjs';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    fresh: { type: 'boolean' },
    build: { type: 'string' },
    port: { type: 'string' },
    size: { type: 'string', default: 'small' },
  },
});
const [kind] = positionals;
if (kind && !(kind in configurations)) giveUp(`There is no build named ${kind}.`);

await ensurePackages();
writeDemoTexts();
const client = values.build ?? (await ownBuild().catch(error => giveUp(error.message)));
const port = values.port ?? String(await freePort());
console.log(`To stop it: kill ${process.pid}`);
process.exitCode = await run('tsx', [
  'server/main.ts',
  '--client',
  client,
  '--port',
  port,
  '--size',
  values.size,
  '--data',
  '',
]);

async function ownBuild() {
  const folder = join(ownFolder(), 'client');
  if (kind) return buildDraft(kind, folder);
  const warning = await obtainBuild(folder, { isFresh: values.fresh });
  if (warning) console.log(warning);
  return folder;
}

function freePort() {
  return new Promise(resolve => {
    const probe = createServer().listen(0, 'localhost', () => {
      const { port } = probe.address();
      probe.close(() => resolve(port));
    });
  });
}
