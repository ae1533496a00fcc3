import type { Router } from '@angular/router';
import { dropReplyIfChanged } from '~/core/api/drop-reply-if-changed';

/**
 * For resolvers: ignores a reply that arrives after the navigation to its page has ended or was replaced by another
 * one. Otherwise the late reply would overwrite the record of the page that is still open.
 */
export function dropReplyAfterNavigation<Reply>(router: Router) {
  return dropReplyIfChanged<Reply>(() => router.currentNavigation()?.id);
}
