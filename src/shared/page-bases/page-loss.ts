import type { EditPage } from './unsaved-changes.guard';

/** What people may think lost when they leave the page. */
export function findLoss(page: Partial<EditPage>) {
  if (!page.haveChanges?.()) return null;
  return page.isSaving?.() ? 'save' : 'edits';
}
