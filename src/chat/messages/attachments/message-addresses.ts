import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import { isServerCall } from '~/core/sanitiser/server-address';
import { withScheme } from '~/native/phone/with-scheme';

// The sender chooses these addresses, and may put anything in their place.

/** The whole address of a picture or video; nothing for one that would make the server act. */
export function mediaAddress(address: unknown) {
  if (!address || typeof address !== 'string') return undefined;
  const whole = FileUrlHelper.withServerOrigin(address);
  if (!URL.canParse(whole, document.baseURI)) return undefined;
  const { href } = new URL(whole, document.baseURI);
  return isServerCall(href) ? undefined : href;
}

/** Where a click may lead. */
export function linkAddress(address: unknown) {
  if (!address || typeof address !== 'string') return undefined;
  const link = withScheme(address.trim());
  return isServerCall(link) ? undefined : link;
}
