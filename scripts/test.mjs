// npm test: everything that must hold before a change lands. A name runs one step: npm test -- types
import { findBrowser } from './browser.mjs';
import { buildClient } from './client-build.mjs';
import { writeDemoTexts } from './demo-texts.mjs';
import { ensurePackages, run } from './tools.mjs';

const steps = {
  style: () =>
    first(
      () => run('eslint', ['.']),
      () => run('prettier', ['--check', '--log-level', 'warn', '.']),
    ),
  types: () =>
    first(
      () => run('tsc', ['-p', 'tsconfig.node.json']),
      () => run('ngc', ['-p', 'tsconfig.spec.json', '--noEmit']),
    ),
  units: () => run('ng', ['test']),
  server: () => run('vitest', ['run', '--config', 'server/vitest.config.ts']),
  build: async () => {
    const builds = ['web', 'web,workbench', 'android', 'ios'];
    const codes = await Promise.all(builds.map(name => buildClient(['--configuration', name, '--progress', 'false'])));
    return Math.max(...codes);
  },
  browser: async () => run('playwright', ['test', '--config', 'e2e'], { env: { CHROME_PATH: await findBrowser() } }),
};

await ensurePackages();
writeDemoTexts();
const asked = process.argv.slice(2);
const results = [];
for (const [name, step] of Object.entries(steps)) {
  if (asked.length && !asked.includes(name)) continue;
  console.log(`\n── ${name}`);
  const startedAt = Date.now();
  const code = await step().catch(error => (console.error(error.message), 1));
  results.push({ name, isPassed: code === 0, seconds: Math.round((Date.now() - startedAt) / 1000) });
}

console.log('');
for (const { name, isPassed, seconds } of results)
  console.log(`${isPassed ? '✓' : '✗'} ${name.padEnd(8)} ${seconds} s`);
const passed = results.filter(result => result.isPassed).length;
console.log(`${passed} passed, ${results.length - passed} failed`);
process.exitCode = passed === results.length ? 0 : 1;

/** Stops at the first command that fails. */
async function first(...commands) {
  for (const command of commands) {
    const code = await command();
    if (code) return code;
  }
  return 0;
}
