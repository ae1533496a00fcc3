import type { Router } from '@angular/router';
import { whileSame } from '~/core/api/while-same';

/** Drops a reply for a page that is no longer on its way: the open one keeps its own record. */
export function whilePageComes<Reply>(router: Router) {
  return whileSame<Reply>(() => router.currentNavigation()?.id);
}
