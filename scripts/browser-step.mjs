// The browser tests: all of them against every build, or some of them with one browser against a build of their own.
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { findBrowser } from './browser.mjs';
import { buildDraft } from './client-build.mjs';
import { withSlot } from './locks.mjs';
import { removeOutdated, root, run } from './tools.mjs';
import { obtainBuild } from './watched-build.mjs';

const resultsFolder = join(root, 'test-results');

/** Without `specs` it runs all. */
export async function runBrowserTests(specs, { folder, options, write, remark }) {
  const builds = specs ? await buildsFor(specs, { folder, options, remark }) : {};
  const report = join(folder, 'report.json');
  const results = join(resultsFolder, String(process.pid));
  const args = [
    ...(specs?.map(spec => `/${spec.replace(/[^\w/-]/g, '\\$&')}$`) ?? []),
    ...['--config', 'e2e', '--output', results, '--reporter', 'dot,json'],
    ...(specs ? ['--workers', '1'] : []),
    ...(options.grep ? ['--grep', options.grep] : []),
    ...(options.repeat ? ['--repeat-each', options.repeat] : []),
  ];
  const env = {
    ...builds,
    CHROME_PATH: await findBrowser(),
    PLAYWRIGHT_JSON_OUTPUT_FILE: report,
    // Playwright forces colours on its workers, and Node.js warns of having both.
    NO_COLOR: undefined,
  };
  const code = await withSlot(() => run('playwright', ['test', ...args], { env, write }));

  const repeated = existsSync(report) ? secondTriesIn(JSON.parse(readFileSync(report, 'utf8'))) : [];
  for (const name of new Set(repeated)) remark(`! Needed a second try, a fault to mend: ${name}`);
  if (!code && !repeated.length) rmSync(results, { recursive: true, force: true });
  removeOutdated(resultsFolder);
  return code;
}

/** Answers with the variables that e2e/builds.ts reads. */
async function buildsFor(specs, { folder, options, remark }) {
  const client = options.build ? resolve(options.build) : join(folder, 'client');
  const warning = options.build ? undefined : await obtainBuild(client, { isFresh: options.fresh });
  if (warning) remark(warning);
  if (!existsSync(join(client, 'index.html'))) throw new Error(`${client} holds no build.`);

  const code = specs.map(spec => readFileSync(join(root, spec), 'utf8')).join('\n');
  const others = Object.entries({ web: 'web', android: 'android', ios: 'ios', phoneWorkbench: 'android-workbench' })
    .filter(([name]) => code.includes(`builds.${name}`))
    .map(async ([name, kind]) => [`BUILD_${name.toUpperCase()}`, await buildDraft(kind, join(folder, kind))]);
  return { BUILD_CLIENT: client, BUILD_WORKBENCH: client, ...Object.fromEntries(await Promise.all(others)) };
}

function secondTriesIn({ suites = [], specs = [] }) {
  const own = specs.filter(({ tests }) => tests.some(({ status }) => status === 'flaky'));
  return [...own.map(({ file, line, title }) => `e2e/${file}:${line} ${title}`), ...suites.flatMap(secondTriesIn)];
}
