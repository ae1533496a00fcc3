type Page = Pick<Location, 'host' | 'origin'>;

/** Where the meeting's frame comes from. Only the page's own host may do without HTTPS. */
export function meetingOrigin(host: string, page: Page = location) {
  return host === page.host ? page.origin : `https://${host}`;
}

/** The meeting's host or one of its subdomains. */
export function isMeetingOrigin(origin: string, host: string, page: Page = location) {
  return origin === meetingOrigin(host, page) || (origin.startsWith('https://') && origin.endsWith(`.${host}`));
}
