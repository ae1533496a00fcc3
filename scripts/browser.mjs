// Finds a Chromium or Chrome for the browser tests, and installs one where there is none.
import { accessSync, constants } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, join } from 'node:path';
import { run } from './tools.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
const elsewhere = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Google\\Chrome\\Application\\chrome.exe',
];

/** The path of a browser; CHROME_PATH names one. */
export async function findBrowser() {
  return installed() ?? (await installPackage()) ?? (await installOwn()) ?? giveUp();
}

function installed() {
  if (process.env.CHROME_PATH) return process.env.CHROME_PATH;
  const folders = (process.env.PATH ?? '').split(delimiter);
  return [...folders.flatMap(folder => names.map(name => join(folder, name))), ...elsewhere].find(isRunnable);
}

async function installPackage() {
  if (process.platform !== 'linux' || process.getuid?.() !== 0 || !isRunnable('/usr/bin/apt-get')) return undefined;
  console.log('Installing Chromium…');
  await run('apt-get', ['update', '-qq']);
  await run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium']);
  return installed();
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
