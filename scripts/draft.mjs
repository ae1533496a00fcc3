// npm run draft -- <folder> [workbench | web | android | ios]: a quick build without type check into a folder of one's own.
import { cpSync, existsSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { buildDraft, configurations } from './client-build.mjs';
import { writeDemoTexts } from './demo-texts.mjs';
import { ensurePackages } from './packages.mjs';
import { giveUp, ownFolder } from './tools.mjs';

const [name, kind = 'workbench'] = process.argv.slice(2);
if (!name || !(kind in configurations)) giveUp('Usage: npm run draft -- <folder> [workbench | web | android | ios]');
const folder = resolve(name);
const mark = join(folder, '.draft');
if (existsSync(folder) && readdirSync(folder).length && !existsSync(mark)) giveUp(`${folder} holds other files.`);

await ensurePackages();
writeDemoTexts();
const build = await buildDraft(kind, join(ownFolder(), kind)).catch(error => giveUp(error.message));
rmSync(folder, { recursive: true, force: true });
cpSync(build, folder, { recursive: true });
writeFileSync(mark, kind);
console.log(`Built into ${folder}`);
