// npm run build [-- --configuration web]: what is deployed, in dist/
import { writeDemoTexts } from './demo-texts.mjs';
import { ensurePackages, run } from './tools.mjs';

await ensurePackages();
writeDemoTexts();
process.exitCode = await run('ng', ['build', ...process.argv.slice(2)]);
