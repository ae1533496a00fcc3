// Finds the browsers for the tests, and installs those that are missing.
import { accessSync, constants, existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, join } from 'node:path';
import { withLock } from './locks.mjs';
import { run, workFolder } from './tools.mjs';

/** Chromium without windows: it does the same tests in less of the processor's time. */
const shell = 'chromium-headless-shell';
const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
const elsewhere = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Google\\Chrome\\Application\\chrome.exe',
];

/** The path of a browser; CHROME_PATH names one. */
export async function findBrowser() {
  return process.env.CHROME_PATH || installed(shell) || withLock('browser', installBest);
}

/** The path of Firefox; FIREFOX_PATH names another one. */
export async function findFirefox() {
  const find = () => installed('firefox-esr') ?? installed('firefox');
  return process.env.FIREFOX_PATH || findOrInstall(find, ['firefox-esr']);
}

/** WebKitGTK, which brings its driver, and a screen for it. */
export function findWebKit() {
  return findOrInstall(() => installed('Xvfb') && installed('WebKitWebDriver'), ['webkit2gtk-driver', 'xvfb']);
}

function findOrInstall(find, packages) {
  return withLock('browser', async () => {
    if (!find()) await installPackages(packages);
    if (!find()) throw new Error(`A browser is missing. On Debian it comes with ${packages.join(' and ')}.`);
    return find();
  });
}

async function installBest() {
  return (await installShell()) ?? installedBrowser() ?? (await installChromium()) ?? (await installOwn()) ?? giveUp();
}

function installed(name) {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return folders.map(folder => join(folder, name)).find(isRunnable);
}

function installedBrowser() {
  return names.map(installed).find(Boolean) ?? elsewhere.find(isRunnable);
}

/** Few systems offer it, so a checkout asks for it once. */
async function installShell() {
  const mark = join(workFolder, 'asked-for-shell');
  if (!existsSync(mark)) {
    mkdirSync(workFolder, { recursive: true });
    writeFileSync(mark, '');
    await installPackages([shell]);
  }
  return installed(shell);
}

async function installChromium() {
  await installPackages(['chromium']);
  return installedBrowser();
}

async function installPackages(names) {
  if (process.platform !== 'linux' || process.getuid?.() !== 0 || !isRunnable('/usr/bin/apt-get')) return;
  console.log(`Installing ${names.join(', ')}…`);
  await run('apt-get', ['update', '-qq']);
  await run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...names]);
}

async function installOwn() {
  await run('playwright', ['install', 'chromium']);
  const { chromium } = createRequire(import.meta.url)('@playwright/test');
  return isRunnable(chromium.executablePath()) ? chromium.executablePath() : undefined;
}

function giveUp() {
  throw new Error(
    'No browser was found. Install Chromium or Chrome, or name one: CHROME_PATH=/path/to/chrome npm test',
  );
}

function isRunnable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
