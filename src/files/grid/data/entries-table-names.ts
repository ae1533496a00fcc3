import type { EntryOperation } from '~/shared/file-entries/entry-menu';

/** What a table of files calls its parts: keys of texts, and what ids begin with. */
export interface EntriesTableNames {
  name: string;
  fileType: string;
  fileSize: string;
  updateTime: string;
  /** Without it there is no such column. */
  creator?: string;
  actions: string;
  /** In place of the library's. */
  menuLabels?: Partial<Record<EntryOperation, string>>;
  checkAllId: string;
  checkboxId: string;
  menuId: string;
}

export const libraryTableNames: EntriesTableNames = {
  name: 'FM.FIELDS.NAME',
  fileType: 'FM.FIELDS.TYPE',
  fileSize: 'FM.FIELDS.SIZE',
  updateTime: 'FM.FIELDS.MODIFIED',
  creator: 'FM.FIELDS.CREATED_BY',
  actions: 'FM.FIELDS.ACTIONS',
  checkAllId: 'file-page-check-all',
  checkboxId: 'file-page-list-item-select-checkbox',
  menuId: 'files-page-tile-menu',
};
