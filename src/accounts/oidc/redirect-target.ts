import type { OidcReply } from './oidc-auth.service';
import { AppConstants } from '~/core/build/app-constants';

/** Where a reply sends the window, if that is on the server: the address comes from a link that anybody can write. */
export function redirectTarget(reply: OidcReply | null) {
  const server = new URL(AppConstants.appUrl);
  if (!reply?.redirectUrl) return null;
  try {
    const target = new URL(reply.redirectUrl, server);
    return target.origin === server.origin ? target.href : null;
  } catch {
    return null;
  }
}
