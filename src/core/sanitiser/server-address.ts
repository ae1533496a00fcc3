import { AppConstants } from '~/core/build/app-constants';
import { BuildConfiguration } from '~/core/build/build-configuration';

/** Some of the server's addresses do something as soon as they are loaded. Its files are harmless. */
export function isServerCall(address: string) {
  if (!URL.canParse(address, document.baseURI)) return false;
  const { hostname, pathname } = new URL(address, document.baseURI);
  // The browser turns http into https by itself, and an escape could spell "api" in another way.
  return hostname === new URL(AppConstants.appUrl).hostname && /^\/+(?:api\/(?!file\/)|[^/]*%)/i.test(pathname);
}

/** Whether somebody else's server answers there: neither the client's own nor the one of its files. */
export function isElsewhere(address: string) {
  if (!URL.canParse(address, document.baseURI)) return false;
  const { protocol, origin } = new URL(address, document.baseURI);
  return /^https?:$/.test(protocol) && ![AppConstants.appUrl, location.origin].includes(origin);
}

/** Whether the client's own server answers there, and the page comes from another one. */
export function isOfSeparateServer(address: string) {
  const { serverOrigin } = BuildConfiguration;
  return !!serverOrigin && address.startsWith(`${serverOrigin}/`);
}

/**
 * How a picture or video is asked for. Somebody else's server could lead the browser on to a call of ours, so no cookie
 * goes along there; some refuse to answer such requests, but not those of a frame (core/images/framed-picture.ts).
 */
export function crossOriginOf(...addresses: (string | null | undefined)[]) {
  return addresses.some(address => address && isElsewhere(address)) ? 'anonymous' : null;
}
