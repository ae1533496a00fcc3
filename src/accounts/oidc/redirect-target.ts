import type { OidcReply } from './oidc-auth.service';
import { AppConstants } from '~/core/build/app-constants';

/** Where a reply sends the window, if that is on the server: the address comes from a link that anybody can write. */
export function redirectTarget(reply: OidcReply | null) {
  const server = new URL(AppConstants.appUrl);
  if (!reply?.redirectUrl) return null;
  try {
    const target = new URL(reply.redirectUrl, server);
    return target.origin === server.origin ? asFullLoad(target) : null;
  } catch {
    return null;
  }
}

/** For another route of this very page the browser would load nothing, and the former person's data would stay. */
function asFullLoad(target: URL) {
  const isThisPage = target.href.startsWith(`${location.href.split('#')[0]}#`);
  if (isThisPage) target.searchParams.set('_', String(Date.now()));
  return target.href;
}
