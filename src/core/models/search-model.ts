import { SearchRequest } from './search-request';

export class SearchModel extends SearchRequest {
  /** Ids of roles. */
  filter: number[] = [];
  query?: string;

  constructor(record?: Partial<SearchModel>) {
    super();
    Object.assign(this, record);
  }
}
