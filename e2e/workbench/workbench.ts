import { test as base } from '../client';

export { expect } from '../client';

/** Widgets on the workbench, without signing in: page.goto('/#/workbench/counter'). WORKBENCH names another build. */
export const test = base.extend<object, { build: string }>({
  build: [process.env['WORKBENCH'] ?? 'dist-workbench', { scope: 'worker' }],
});
