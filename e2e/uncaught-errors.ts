import type { BrowserContext } from '@playwright/test';

/** Gives the list of what the pages throw, which grows. */
export function watchUncaughtErrors(context: BrowserContext) {
  const errors: string[] = [];
  context.on('weberror', failure => errors.push(failure.error().stack || String(failure.error())));
  context.on('console', message => {
    // What a template, a listener or an effect throws ends in Angular's handler, which only logs it.
    if (message.type() === 'error' && message.text().startsWith('ERROR ')) errors.push(message.text());
  });
  return errors;
}
