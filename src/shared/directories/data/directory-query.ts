/** Features may add filters of their own. */
export interface DirectoryQuery {
  /** null at the top. */
  folderId: number | null;
  query: string;
}
