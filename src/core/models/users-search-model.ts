import { SearchRequest } from './search-request';

export class UsersSearchModel extends SearchRequest {
  /** Ids of roles. */
  roles: number[] = [];

  constructor(record?: Partial<UsersSearchModel>) {
    super();
    Object.assign(this, record);
  }
}
