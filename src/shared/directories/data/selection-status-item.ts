/** What can be chosen on a board. Folders and items count their ids separately. */
export interface SelectionStatusItem {
  id: number;
  isFolder: boolean;
  name?: string;
}
