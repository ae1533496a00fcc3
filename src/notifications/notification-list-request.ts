import type { SearchRequest } from '~/core/models/search-request';

export interface NotificationListRequest extends Partial<SearchRequest> {
  /** Null for the notifications that don't belong to a team. */
  programId: number | null;
}
