import { HttpErrorResponse } from '@angular/common/http';
import { ErrorHandler, inject } from '@angular/core';
import { type NavigationError, RedirectCommand, Router } from '@angular/router';
import { showStartFailure } from './start-failure';
import { isActedOn } from '~/core/api/acted-on';
import { Failures } from '~/core/api/failures';
import { isFramed, isVacant, leavesPage, vacantUrl } from '~/core/navigation/framed-page';

/** In a frame the failure takes the page's place, under its address. Without one the window would be empty. */
export function reportFailedNavigation(failed: NavigationError) {
  const { error, url } = failed;
  const router = inject(Router);
  if (isActedOn(error)) return;
  if (losesPage(router, failed)) {
    if (!(error instanceof HttpErrorResponse)) inject(ErrorHandler).handleError(error);
    return new RedirectCommand(router.parseUrl(vacantUrl(router.navigated ? router.url : url)), {
      browserUrl: url,
      info: { error },
    });
  }
  if (router.navigated) sayLater(error);
  else showStartFailure(error);
  return;
}

/** A press within a page leaves it where it is; after a step through the history the address has changed already. */
function losesPage(router: Router, { url, target }: NavigationError) {
  // The first page may have been about to come together with its frame.
  if (!router.navigated) return !!target && isFramed(target) && !isVacant(url);
  const isPressed = router.currentNavigation()?.trigger === 'imperative';
  return isFramed(router.routerState.snapshot) && !isVacant(url) && (!isPressed || leavesPage(router, url, target));
}

/** Whoever asked for the page hears of it later, and may have better words. */
function sayLater(error: unknown) {
  const failures = inject(Failures);
  setTimeout(() => failures.tell(error, 'TOASTR_NOTIFICATION.PAGE_FAILED', { keyWins: true }));
}
