import { inject } from '@angular/core';
import { RedirectCommand, type Route, Router, type Routes, type UrlSegment } from '@angular/router';
import { vacantSegment } from '~/core/enums/routes';
import { isFramed, vacantUrl } from '~/core/navigation/framed-page';

/**
 * The routes below the frame of an area. The frame stands first: whoever comes from outside finds it without a page,
 * and `FramePage` then opens what the address names.
 */
export function framedPages(pages: Routes): Routes {
  function letFrameStand(_: Route, segments: UrlSegment[]) {
    const router = inject(Router);
    if (isFramed(router.routerState.snapshot)) return false;
    fetchAhead(pages.find(({ path }) => path === segments[0]?.path));
    const browserUrl = router.currentNavigation()!.extractedUrl;
    return new RedirectCommand(router.parseUrl(vacantUrl(`${browserUrl}`)), { browserUrl, skipLocationChange: true });
  }
  return [{ path: vacantSegment, children: [] }, { path: '**', canMatch: [letFrameStand], children: [] }, ...pages];
}

/** The page's code comes while the frame waits for the session. */
async function fetchAhead(page?: Route) {
  try {
    await page?.loadChildren?.();
  } catch {
    // The router will ask for it again.
  }
}
