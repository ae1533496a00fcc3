// The browser tests: all of them against every build, or some of them with one browser against a build of their own.
// Firefox and WebKit only walk the journeys.
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join, relative, resolve } from 'node:path';
import { findBrowser, findFirefox, findWebKit } from './browser.mjs';
import { buildDraft } from './client-build.mjs';
import { withSlot } from './locks.mjs';
import { removeOutdated, root, run } from './tools.mjs';
import { obtainBuild } from './watched-build.mjs';

const resultsFolder = join(root, 'test-results');

/** Without `specs` it runs all, as those below do. */
export async function runBrowserTests(specs, context) {
  const args = ['--config', 'e2e', ...(specs ? ['--workers', '1'] : [])];
  return runPlaywright(specs, context, { name: 'chromium', args, env: { CHROME_PATH: await findBrowser() } });
}

export async function walkInFirefox(journeys, context) {
  return walk(journeys, context, 'firefox', { FIREFOX_PATH: await findFirefox() });
}

export async function walkInWebKit(journeys, context) {
  if (process.platform !== 'linux') {
    context.remark('! Nothing was tried in WebKit: only Linux has a driver for it.');
    return 0;
  }
  await findWebKit();
  return walk(journeys, context, 'webkit');
}

function walk(journeys, context, name, env) {
  return runPlaywright(journeys, context, { name, args: ['--config', 'e2e/browsers'], env: { ...env, BROWSER: name } });
}

async function runPlaywright(specs, context, { name, args, env }) {
  const { options, write, remark } = context;
  const folder = join(context.folder, name);
  const builds = specs ? await buildsFor(specs, { folder, options, remark }) : {};
  const report = join(folder, 'report.json');
  const results = join(resultsFolder, `${process.pid}-${name}`);
  const allArgs = [
    ...(specs?.map(spec => `/${spec.replace(/[^\w/-]/g, '\\$&')}$`) ?? []),
    ...['--output', results, '--reporter', 'dot,json', ...args],
    ...(options.grep ? ['--grep', options.grep] : []),
    ...(options.repeat ? ['--repeat-each', options.repeat] : []),
  ];
  const allEnv = {
    ...builds,
    ...env,
    PLAYWRIGHT_JSON_OUTPUT_FILE: report,
    // Playwright forces colours on its workers, and Node.js warns of having both.
    NO_COLOR: undefined,
  };
  const code = await withSlot(() => run('playwright', ['test', ...allArgs], { env: allEnv, write }));

  const repeated = existsSync(report) ? secondTriesIn(JSON.parse(readFileSync(report, 'utf8'))) : [];
  for (const test of new Set(repeated)) remark(`! Needed a second try in ${name}, a fault to mend: ${test}`);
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

function secondTriesIn({ config, suites }) {
  const folder = relative(root, config.rootDir);
  const specs = suites.flatMap(specsIn).filter(({ tests }) => tests.some(({ status }) => status === 'flaky'));
  return specs.map(({ file, line, title }) => `${folder}/${file}:${line} ${title}`);
}

const specsIn = ({ suites = [], specs = [] }) => [...specs, ...suites.flatMap(specsIn)];
