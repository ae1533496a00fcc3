import type { Router } from '@angular/router';

/** Tells whether the page of the call is still open, and no other one on its way: a save leads on from nowhere else. */
export function watchPlace(router: Router) {
  const { url } = router;
  return () => router.url === url && !router.currentNavigation();
}
