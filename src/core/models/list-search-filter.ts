import { SearchRequest } from './search-request';

export class ListSearchFilter extends SearchRequest {
  query?: string;
  roles?: number[];
  statuses?: number[];
  programId?: number;

  constructor(record?: Partial<ListSearchFilter>) {
    super(record);
  }
}
