/** The heading of a column, and the field by which it sorts. */
export interface SortColumn {
  name: string;
  sortQuery: string;
}
