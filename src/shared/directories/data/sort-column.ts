/** The heading of a column, and the field by which it sorts. */
export interface SortColumn {
  /** Its text's key. */
  name: string;
  sortQuery: string;
}
