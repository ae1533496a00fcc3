import { SearchRequest } from '~/core/models/search-request';

/** Without any field it asks for the first page of the whole wall. */
export class DashboardPostSearch extends SearchRequest {
  /** The posts wanted, in place of a page. */
  parentCommentIds?: number[];

  constructor(record?: Partial<DashboardPostSearch>) {
    super(record);
    Object.assign(this, record);
  }
}
