const safeSchemes = ['http:', 'https:', 'mailto:', 'tel:'];

/** Opens a link outside the client. The only way there for addresses that members or the server have written. */
export function openLink(address: string, target = '_blank') {
  if (safeSchemes.includes(schemeOf(address))) window.open(address, target, 'noopener');
}

/** The scheme as a browser reads it, with its colon; empty for what is no address. */
export function schemeOf(address: string) {
  return URL.canParse(address, document.baseURI) ? new URL(address, document.baseURI).protocol : '';
}
