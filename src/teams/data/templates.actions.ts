import type { SearchRequest } from '~/core/models/search-request';

export class LoadTemplates {
  static readonly type = '[Templates] Load Templates';
  constructor(readonly payload: SearchRequest) {}
}
