import type { Router } from '@angular/router';

/**
 * Returns a function that tells whether the present page is still open, and no navigation to another page has begun. If
 * it returns false after a save, the client must not navigate automatically.
 */
export function createIsPageStillOpen(router: Router) {
  // Compare the router's state instead of the URL, because the editors of two new records may have the same URL.
  const { routerState } = router;
  // A navigation that is in progress now doesn't count. It is about to be cancelled, because the user has just chosen
  // to stay on the page.
  const cancelledId = router.currentNavigation()?.id;
  return () => router.routerState === routerState && (router.currentNavigation()?.id ?? cancelledId) === cancelledId;
}
