import { inject } from '@angular/core';
import { RedirectCommand, type Route, Router, type Routes, type UrlSegment } from '@angular/router';
import { haveEarlyRepliesCome } from '~/core/api/early-replies';
import { vacantSegment } from '~/core/enums/routes';
import { isFramed, vacantUrl } from '~/core/navigation/framed-page';

/** Milliseconds for which a page may keep its frame waiting: for its code, then for all the rest. */
const patience = { code: 100, page: 300 };

/**
 * The routes below the frame of an area. The frame stands first: whoever comes from outside finds it without a page,
 * and `FramePage` then opens what the address names. A page for which all is at hand comes together with its frame.
 */
export function framedPages(pages: Routes): Routes {
  async function letFrameStand(_: Route, segments: UrlSegment[]) {
    const router = inject(Router);
    if (isFramed(router.routerState.snapshot)) return false;
    const { id, extractedUrl: browserUrl } = router.currentNavigation()!;
    const frame = router.parseUrl(vacantUrl(`${browserUrl}`));
    const alone = { browserUrl, skipLocationChange: true };
    const page = pages.find(({ path }) => path === segments[0]?.path);
    const code = fetchAhead(page);
    const isAtHand = !router.navigated && page?.data?.['isAskedAhead'] && haveEarlyRepliesCome();
    if (!isAtHand || !(await isSoonThere(code))) return new RedirectCommand(frame, alone);
    setTimeout(() => {
      if (router.currentNavigation()?.id === id) router.navigateByUrl(frame, alone);
    }, patience.page);
    return false;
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

function isSoonThere(code: Promise<boolean>) {
  const tooLate = new Promise<boolean>(resolve => setTimeout(() => resolve(false), patience.code));
  return Promise.race([code, tooLate]);
}
