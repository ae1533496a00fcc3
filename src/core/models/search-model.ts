import { SearchRequest } from './search-request';

export class SearchModel extends SearchRequest {
  /** Ids of roles. */
  filter: number[] = [];

  constructor(record?: Partial<SearchModel>) {
    super();
    Object.assign(this, record);
  }
}
