// Finds a browser for the browser tests, and installs one where there is none.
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
    await installPackage(shell);
  }
  return installed(shell);
}

async function installChromium() {
  await installPackage('chromium');
  return installedBrowser();
}

async function installPackage(name) {
  if (process.platform !== 'linux' || process.getuid?.() !== 0 || !isRunnable('/usr/bin/apt-get')) return;
  console.log(`Installing ${name}…`);
  await run('apt-get', ['update', '-qq']);
  await run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', name]);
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
