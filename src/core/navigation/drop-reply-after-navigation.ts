import type { Router } from '@angular/router';
import { dropReplyIfStale } from '~/core/api/drop-reply-if-stale';

/**
 * Ignores a resolver's reply if the navigation has ended or was replaced by another one in the meantime. Otherwise the
 * reply would replace the record of the page that is still open.
 */
export function dropReplyAfterNavigation<Reply>(router: Router) {
  return dropReplyIfStale<Reply>(() => router.currentNavigation()?.id);
}
