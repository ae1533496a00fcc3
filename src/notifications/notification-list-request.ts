import type { SearchRequest } from '~/core/models/search-request';

export interface NotificationListRequest extends Partial<SearchRequest> {
  /** Nothing stands for the list without a team. */
  programId: number | null;
}
