import type { Router } from '@angular/router';

/** Tells whether the page of the call is still open, and no other one on its way: a save leads on from nowhere else. */
export function watchPlace(router: Router) {
  // Another page may have the same address, as that of the next new record.
  const { routerState } = router;
  // Who could press Save has just chosen to stay: this one is about to end.
  const refused = router.currentNavigation()?.id;
  return () => router.routerState === routerState && (router.currentNavigation()?.id ?? refused) === refused;
}
