import { inject } from '@angular/core';
import { RedirectCommand, type Route, Router, type Routes, type UrlSegment } from '@angular/router';
import { haveEarlyRepliesCome } from '~/core/api/early-replies';
import { vacantSegment } from '~/core/enums/routes';
import { isFramed, vacantUrl } from '~/core/navigation/framed-page';

/** Milliseconds for which a page's code may still be on its way before the frame stands without the page. */
const patience = 100;

/**
 * The routes below the frame of an area. The frame stands first: whoever comes from outside finds it without a page,
 * and `FramePage` then opens what the address names. A page for which all is at hand comes together with its frame.
 */
export function framedPages(pages: Routes): Routes {
  async function letFrameStand(_: Route, segments: UrlSegment[]) {
    const router = inject(Router);
    if (isFramed(router.routerState.snapshot)) return false;
    const browserUrl = router.currentNavigation()!.extractedUrl;
    const code = fetchAhead(pages.find(({ path }) => path === segments[0]?.path));
    if (haveEarlyRepliesCome() && (await isAboutToCome(code))) return false;
    return new RedirectCommand(router.parseUrl(vacantUrl(`${browserUrl}`)), { browserUrl, skipLocationChange: true });
  }
  return [{ path: vacantSegment, children: [] }, { path: '**', canMatch: [letFrameStand], children: [] }, ...pages];
}

/** The page's code comes while the frame waits for the session. Should it fail, the router asks for it again. */
async function fetchAhead(page?: Route) {
  try {
    await page?.loadChildren?.();
    return true;
  } catch {
    return false;
  }
}

function isAboutToCome(code: Promise<boolean>) {
  const tooLate = new Promise<boolean>(resolve => setTimeout(() => resolve(false), patience));
  return Promise.race([code, tooLate]);
}
