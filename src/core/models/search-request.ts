export class SearchRequest {
  limit!: number;
  skip!: number;
  query?: string | null;
  sort?: string;
  direction?: 'asc' | 'desc';

  constructor(record?: Partial<SearchRequest>) {
    Object.assign(this, record);
  }
}
