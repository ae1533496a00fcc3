import { builds } from './builds';
import { test as base } from './client';

export { expect } from './client';

/**
 * Tests single components on the pages of src/workbench, which can be opened without signing in:
 * `page.goto('/#/workbench/counter')`.
 */
export const test = base.extend<object, { build: string }>({
  build: [builds.workbench, { scope: 'worker' }],
});
