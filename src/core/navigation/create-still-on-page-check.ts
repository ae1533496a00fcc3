import type { Router } from '@angular/router';

/**
 * Returns a function that tells whether the page that is open now is still open and the user isn't leaving it. Call the
 * returned function before opening another page automatically, for example after a save.
 */
export function createStillOnPageCheck(router: Router) {
  // Compare the router's state instead of the URL, because the editors of two new records may have the same URL.
  const { routerState } = router;
  // Ignore a navigation that is in progress now: the user has just chosen to stay on the page, so the router is about
  // to cancel this navigation.
  const cancelledId = router.currentNavigation()?.id;
  return () => router.routerState === routerState && (router.currentNavigation()?.id ?? cancelledId) === cancelledId;
}
