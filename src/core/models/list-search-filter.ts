import { SearchRequest } from './search-request';

export class ListSearchFilter extends SearchRequest {
  roles?: number[];
  statuses?: (number | null)[];
  programId?: number | null;

  constructor(record?: Partial<ListSearchFilter>) {
    super(record);
  }
}
