import type { Router } from '@angular/router';

/** Tells whether the page of the call is still open, and no other one on its way: a save leads on from nowhere else. */
export function watchPlace(router: Router) {
  // Another page may have the same address, as that of the next new record.
  const { routerState } = router;
  return () => router.routerState === routerState && !router.currentNavigation();
}
