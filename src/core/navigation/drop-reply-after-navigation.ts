import type { Router } from '@angular/router';
import { dropReplyIfStale } from '~/core/api/drop-reply-if-stale';

/**
 * For resolvers: ignores a reply that arrives after the navigation to its page has ended or was replaced by another
 * one. Otherwise the late reply would overwrite the record of the page that is still open.
 */
export function dropReplyAfterNavigation<Reply>(router: Router) {
  return dropReplyIfStale<Reply>(() => router.currentNavigation()?.id);
}
