/** What is chosen in the filter of a list. */
export class DatatableFilterValue {
  /** Ids of the list's own options. */
  items: number[] = [];
  /** Names of the fixed options. */
  defaultItems: string[] = [];

  constructor(record?: Partial<DatatableFilterValue>) {
    Object.assign(this, record);
  }
}
