/** A page that people may leave with work that isn't saved. */
export interface EditPage {
  haveChanges(): boolean;
  /** All of it has left for the server, and arrives though the page is left. */
  isSaving?(): boolean;
}

/** What people may think lost when they leave the page. */
export function findLoss(page: Partial<EditPage>) {
  if (!page.haveChanges?.()) return null;
  return page.isSaving?.() ? 'save' : 'edits';
}
