import type { Page } from '@playwright/test';
import { test as base } from './workbench';

export { expect } from './client';

/** The shell that the page runs in (server/shells/desktop.js). */
declare const desktop: { sent: unknown[][]; say(channel: string, data: unknown): void };
/** The client's way to its offline store, which the workbench opens. */
declare const ipc: any;

/** Every page of the test runs inside the desktop's shell. */
export const test = base.extend({
  page: async ({ page }, use) => {
    await page.addInitScript({ path: 'server/shells/desktop.js' });
    await use(page);
  },
});

export function sentToShell(page: Page) {
  return page.evaluate(() => desktop.sent);
}

export function sayToClient(page: Page, channel: string, data: unknown) {
  return page.evaluate(say => desktop.say(say.channel, say.data), { channel, data });
}

/** Loads the page from which the store can be reached. */
export async function openStore(page: Page) {
  await page.goto(`/?_=${Date.now()}#/workbench/offline-store`);
  await page.waitForFunction(() => 'ipc' in window);
  await page.evaluate(() => new Promise(open => ipc.whenSaved().subscribe(open)));
}

/** Lets the store see a reply of the server; a request is like "GET Chat/GetContacts". */
export function keep(page: Page, request: string, reply: unknown) {
  const [method, path] = request.split(' ');
  return page.evaluate(
    ({ method, path, reply }) =>
      new Promise<void>((complete, error) =>
        ipc.updateOfflineData(path, method, undefined, reply).subscribe({ complete, error }),
      ),
    { method, path, reply },
  );
}

/** What the store answers in the server's place. */
export function ask(page: Page, request: string, body?: object) {
  const [method, path] = request.split(' ');
  return page.evaluate(
    ({ method, path, body }) =>
      new Promise<any>((next, error) => ipc.getOfflineData(path, method, body).subscribe({ next, error })),
    { method, path, body },
  );
}

/** Lets the store see a call of the hub. */
export function call(page: Page, method: string, args: unknown) {
  return page.evaluate(
    ({ method, args }) =>
      new Promise<void>((complete, error) => ipc.handleHubAction(method, args).subscribe({ complete, error })),
    { method, args },
  );
}

/** The stores on the device that hold anything, with their keys. */
export function storedKeys(page: Page) {
  return page.evaluate(async () => {
    const settle = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const database = await settle(indexedDB.open('RuDA'));
    const stores: Record<string, IDBValidKey[]> = {};
    for (const name of database.objectStoreNames) {
      const keys = await settle(database.transaction(name).objectStore(name).getAllKeys());
      if (keys.length) stores[name] = keys;
    }
    database.close();
    return stores;
  });
}
